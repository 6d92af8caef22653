#pragma once

#include <functional>
#include <string_view>

#include "data/statics/StaticTables.h"
#include "engine/values/FieldsJson.h"

// How the rows of each table are read. A row is a list of fields with a GetKey:
//
//   struct ServerUrl {
//       int index = 0;
//       std::string domain;
//
//       int GetKey() const { return index; }
//       void Describe(Fields& field) {
//           field("index", index);
//           field("domain", domain);
//       }
//   };
//
// and one line in its source file enters the table under the server's name for it:
//
//   static const bool readsServerUrl = TableReader::Add("server_url", &StaticTables::server_url);
class TableReader {
public:
    using Read = std::function<void(StaticTables& tables, const Json& rows)>;

    template <class K, class Row>
    static bool Add(std::string_view name, StaticTables::Table<K, Row> StaticTables::*table) {
        Enter(name, [table](StaticTables& tables, const Json& rows) { Fill(tables.*table, rows); });
        return true;
    }
    static const Read* Find(std::string_view name);  // nullptr for a table that this client doesn't know

private:
    static void Enter(std::string_view name, Read read);

    // Of two rows with the same key the later one counts, at the place of the first.
    template <class K, class Row> static void Fill(StaticTables::Table<K, Row>& table, const Json& rows) {
        table.Clear();
        for (const Json json : rows.Items()) {
            auto row = std::make_shared<Row>();
            FromJson(json, *row);
            if (json.IsObject() && HasKey(row->GetKey())) table.Set(row->GetKey(), std::move(row));
        }
    }
    static bool HasKey(int) { return true; }
    static bool HasKey(std::string_view key) { return !key.empty(); }
};
