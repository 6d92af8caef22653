/*
 * Finds the reader of a table by the server's name and lets it fill or describe that table. The
 * readers enter themselves while the program's static values are set up.
 */
#include "data/statics/TableReader.h"

#include <map>

#include "engine/Log.h"
#include "engine/values/Text.h"

// In the order of their names, whatever the order in which the game was linked.
static std::map<std::string_view, TableReader::Reader>& Readers() {
    // Made at the first call, so it exists whichever source file enters its table first.
    static std::map<std::string_view, TableReader::Reader> readers;
    return readers;
}

// The map keeps only a view of the name, so the name must live as long as the program, as literals
// do. A second reader under the same name is ignored.
void TableReader::Enter(std::string_view name, Reader reader) { Readers().emplace(name, std::move(reader)); }

bool TableReader::Read(StaticTables& tables, std::string_view name, const Json& rows) {
    const auto found = Readers().find(name);
    if (found == Readers().end()) {
        Log::Warning(Text::Format("The table {0} has no reader", name));
        return false;
    }
    found->second.read(tables, rows);
    return true;
}

void TableReader::Describe(StaticTables& tables, Fields& field) {
    for (const auto& [name, reader] : Readers()) reader.describe(tables, field);
}

void TableReader::WarnOfMissingKey(const char* table, int index) {
    Log::Warning(Text::Format("Entry {0} of the table {1} is left out: it has no key", index + 1, table));
}

void TableReader::WarnOfNonsense(const char* table, const Json& key, const char* column) {
    Log::Warning(Text::Format("Row {0} of the table {1} is not available: bad \"{2}\"", key.View(), table, column));
}
