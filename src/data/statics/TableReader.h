#pragma once

#include <functional>
#include <string_view>

#include "data/statics/StaticTables.h"
#include "engine/values/FieldsJson.h"

// How the rows of each table are read. A row is a list of fields with a GetKey:
//
//   struct Bookmark {
//       int id = 0, side = 0;
//
//       int GetKey() const { return id; }
//       void Describe(Fields& field);
//   };
//
// and one line in its source file enters the table under the server's name for it:
//
//   static const bool readsBookmark = TableReader::Add("bookmark", &StaticTables::bookmark);
//
// A row that a bad value makes useless has a `const char* Nonsense() const`, which names that column or gives nullptr.
// Such a row stays in its table and answers that it is not available; the log hears of it here, once.
class TableReader {
public:
    template <class K, class Row> static bool Add(const char* name, StaticTables::Table<K, Row> StaticTables::*table) {
        Enter(name, {[=](StaticTables& tables, const Json& rows) { Fill(name, tables.*table, rows); },
                     [=](StaticTables& tables, Fields& field) { field(name, tables.*table); }});
        return true;
    }

    static bool Read(StaticTables& tables, std::string_view name, const Json& rows);  // false for an unknown table
    static void Describe(StaticTables& tables, Fields& field);                        // every table that has a reader

    struct Reader {
        std::function<void(StaticTables& tables, const Json& rows)> read;
        std::function<void(StaticTables& tables, Fields& field)> describe;
    };

private:
    static void Enter(std::string_view name, Reader reader);

    // Of two rows with the same key the later one counts, at the place of the first.
    template <class K, class Row>
    static void Fill(const char* name, StaticTables::Table<K, Row>& table, const Json& rows) {
        table.Clear();
        for (int index = 0; index < rows.Count(); ++index) {
            const auto row = std::make_shared<Row>();
            FromJson(rows[index], *row);
            if (!rows[index].IsObject() || !HasKey(row->GetKey())) {
                WarnOfMissingKey(name, index);
                continue;
            }
            table.Set(row->GetKey(), row);
            if constexpr (requires { row->Nonsense(); })
                if (const char* column = row->Nonsense()) WarnOfNonsense(name, row->GetKey(), column);
        }
    }
    static bool HasKey(int) { return true; }
    static bool HasKey(std::string_view key) { return !key.empty(); }
    static void WarnOfMissingKey(const char* table, int index);
    static void WarnOfNonsense(const char* table, const Json& key, const char* column);
};
