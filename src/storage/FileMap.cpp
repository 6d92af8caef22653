/*
 * Describes the map as bytes by type name, for saving and loading alike.
 */
#include "storage/FileMap.h"

void FileMap::Describe(Fields& field) {
    OrderedMap<std::string, std::string> stored;
    for (const Table& table : _tables)
        stored.Set(table.type, table.values.has_value() ? table.write(table.values) : table.stored);
    field("tables", stored);
    // Saving drops the parsed values too; the next access reads them back from the bytes.
    _tables.clear();
    for (auto& [type, bytes] : stored) _tables.push_back({type, {}, std::move(bytes), nullptr});
}
