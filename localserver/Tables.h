#pragma once

#include <string>
#include <string_view>

#include "engine/values/DateTime.h"
#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

namespace Local {

class Downloads;

// The date in a field of a row or record; the earliest of all when there is none.
DateTime DateOf(const Json& field);

// The static tables: those that the build merged from content/tables, those that are handed in, and those that list the
// downloads. A table's version comes from its content. Rows are shared: never change one.
class Tables {
public:
    // `given` holds JSON arrays of rows by table name; each takes the place of the build's table. Throws for a table
    // that can't be read.
    Tables(const Downloads& downloads, const OrderedMap<std::string, std::string>& given);

    // As they are written. Row gives the first whose column has that value, or none.
    Json Rows(std::string_view table) const;
    Json Row(std::string_view table, std::string_view column, std::string_view value) const;
    Json Setting(std::string_view key) const;  // the value of a row of "systems"
    int Setting(std::string_view key, int usual) const;

    Json Texts(const std::string& language) const;  // by their keys
    Json OwnRows(std::string_view file) const;      // of content/server, which the game doesn't get

    Json RowsAt(std::string_view table, DateTime now) const;  // as the game has them, with the rounds of events
    Json RoundsOf(int event, DateTime now) const;             // the rows of "permanent_event" with that "event_id"

    // The "statics" of a login: every table whose version the client doesn't have, and the language files.
    Json DifferingFrom(const Json& clientVersions, DateTime now) const;
    Json OfTheCalendar(DateTime now) const;  // in the same form, those that change with the date

private:
    struct Table {
        Json rows;
        int version = 0;
        bool repeats = false;  // then what is sent, and its version, depend on the date
    };

    static Table Parse(std::string_view name, std::string_view text);
    const OrderedMap<std::string, Table>& DownloadTables() const;

    const Downloads& _downloads;
    OrderedMap<std::string, Table> _tables;
    OrderedMap<std::string, Json> _ownRows;
    mutable OrderedMap<std::string, Json> _texts;            // by language, read when somebody asks
    mutable OrderedMap<std::string, Table> _downloadTables;  // made for the first login, since all files are read
};

}  // namespace Local
