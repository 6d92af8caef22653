/*
 * Loads the static tables, gives each a version made from its text, and answers lookups and the
 * comparison of versions at a login. The constructor reads the build's tables and the server's own
 * rows, then puts the given tables over those of the same name. Rows and Row read them as written,
 * while RowsAt has Schedule unfold those that repeat for a date, and DifferingFrom and
 * OfTheCalendar pack up what it returns. Language texts and the download tables are made when
 * first asked for and then kept.
 */
#include "localserver/Tables.h"

#include <stdexcept>

#include "engine/files/Files.h"
#include "localserver/Downloads.h"
#include "localserver/Schedule.h"

namespace Local {

DateTime DateOf(const Json& field) { return DateTime::Parse(field.View()).value_or(DateTime()); }

// The game drops a row that doesn't say whom it is for. The build does the same for the rows in content/tables.
static Json ForEverybody(const Json& rows) {
    constexpr std::pair<const char*, const char*> FILTERS[] = {
        {"min_version", "0.0.0"}, {"max_version", "999.999.999"},
        {"inc_country", "all"},   {"deploy", "DEV,STAGE,SERVICE"},
        {"market", "all"},        {"enabled", "1"}};
    // Copies of a Json share their content, so setting a column on `row` fills in the rows that
    // were passed. The constructor relies on this and drops the result. A column that is there
    // keeps its value.
    for (Json row : rows.Items())
        for (const auto& [column, value] : FILTERS)
            if (!row.Has(column)) row.Set(column, value);
    return rows;
}

Tables::Tables(const Downloads& downloads, const OrderedMap<std::string, std::string>& given) : _downloads(downloads) {
    for (const std::string& path : Files::ListContent("tables")) {
        if (!path.ends_with(".json")) continue;
        // The ending is cut off first and the folder after it, so "tables/item.json" becomes
        // "item".
        const std::string name = path.substr(0, path.rfind('.')).substr(path.rfind('/') + 1);
        _tables.Set(name, Parse(path, Files::ReadContent(path).value_or("")));
    }
    for (const std::string& path : Files::ListContent("server")) {
        const std::string name = path.substr(0, path.rfind('.')).substr(path.rfind('/') + 1);
        _ownRows.Set(name, Parse(path, Files::ReadContent(path).value_or("")).rows);
    }
    // The version comes from the text as given, before the missing columns are filled in.
    for (const auto& [name, text] : given) ForEverybody(_tables.Set(name, Parse(name, text)).rows);

    // A mistake in a schedule stops the start, and not the first login.
    for (const auto& [name, table] : _tables) RowsAt(name, DateTime::UtcNow());
}

// Anything but an array throws with the name of the table, so a broken file ends the constructor.
// Whether the table repeats is also settled here, once, for the later calls.
Tables::Table Tables::Parse(std::string_view name, std::string_view text) {
    const Json rows = Json::Parse(text);
    if (!rows.IsArray()) throw std::runtime_error("the table " + std::string(name) + " can't be read");
    return {rows, Downloads::VersionOf(text), Schedule::Repeats(rows)};
}

Json Tables::Rows(std::string_view table) const { return _tables.Get(table).rows; }

// Goes through the rows from the top and compares as text, so a number has to be passed in its
// written form.
Json Tables::Row(std::string_view table, std::string_view column, std::string_view value) const {
    for (const Json row : Rows(table).Items())
        if (row[column].View() == value) return row;
    return {};
}

Json Tables::Setting(std::string_view key) const { return Row("systems", "key", key)["value"]; }

int Tables::Setting(std::string_view key, int usual) const {
    const Json value = Setting(key);
    return value ? value.AsInt() : usual;
}

Json Tables::Texts(const std::string& language) const {
    // The result is kept for each language, also when there is no such file, so a file that
    // changes later isn't read again.
    if (!_texts.Has(language))
        _texts.Set(language, Json::Parse(Files::ReadContent("statics/" + language + ".json").value_or("")));
    return _texts.Get(language);
}

Json Tables::OwnRows(std::string_view file) const { return _ownRows.Get(file); }

Json Tables::RowsAt(std::string_view table, DateTime now) const {
    const Table written = _tables.Get(table);
    return written.repeats ? Schedule::Unfold(written.rows, Rows("permanent_event"), now) : written.rows;
}

Json Tables::RoundsOf(int event, DateTime now) const {
    const Json events = Rows("permanent_event");
    // Only the rows of this event are unfolded, but the whole table goes along as the second
    // argument, as in RowsAt.
    Json its = Json::Array();
    for (const Json row : events.Items())
        if (row["event_id"].AsInt() == event) its.Add(row);
    return Schedule::Unfold(its, events, now);
}

const OrderedMap<std::string, Tables::Table>& Tables::DownloadTables() const {
    if (!_downloadTables.IsEmpty()) return _downloadTables;
    // These rows are put together in memory and have no text of their own, so the version is made
    // from their compact form.
    const auto made = [](const Json& rows) { return Table{rows, Downloads::VersionOf(rows.WriteCompact())}; };
    _downloadTables = {{"locale", made(_downloads.Languages())},
                       {"data_url", made(ForEverybody(_downloads.DataRows()))},
                       {"assetbundle_url", made(ForEverybody(_downloads.BundleRows()))},
                       {"web_image_url", made(ForEverybody(_downloads.PictureRows()))}};
    return _downloadTables;
}

Json Tables::DifferingFrom(const Json& clientVersions, DateTime now) const {
    Json differing = Json::Object();
    const auto offer = [&](const std::string& name, const Json& rows, int version) {
        // Any difference counts, not just an older version: a client with 8 gets the table again
        // when it is 7 here. A table is sent whole.
        if (clientVersions[name].AsInt() != version)
            differing.Set(name, Json::Object().Set("version", version).Set("data", rows));
    };
    for (const auto& [name, table] : _tables) {
        const Json rows = RowsAt(name, now);
        // The rows of a repeating table change with the date while its file stays the same, so its
        // version must come from the unfolded rows. The others keep the one from loading.
        offer(name, rows, table.repeats ? Downloads::VersionOf(rows.WriteCompact()) : table.version);
    }
    // A table that was loaded under the same name goes before the one made from the downloads, so
    // no name is offered twice.
    for (const auto& [name, table] : DownloadTables())
        if (!_tables.Has(name)) offer(name, table.rows, table.version);
    return differing;
}

Json Tables::OfTheCalendar(DateTime now) const {
    Json calendar = Json::Object();
    for (const auto& [name, table] : _tables) {
        if (!table.repeats) continue;
        const Json rows = RowsAt(name, now);
        // Made in the same way as in DifferingFrom, so a client that has these rows isn't sent
        // them again at a login while they stay the same.
        const int version = Downloads::VersionOf(rows.WriteCompact());
        calendar.Set(name, Json::Object().Set("version", version).Set("data", rows));
    }
    return calendar;
}

}  // namespace Local
