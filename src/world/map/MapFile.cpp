/*
 * Decodes a map file into a tree and reads bounded values from it. ReadTree comes first; the other
 * readers work on parts of its result, and the compound ones rely on ReadDistance, ReadCell and
 * ReadList for their limits.
 */
#include "world/map/MapFile.h"

#include "engine/files/Crypto.h"
#include "engine/values/Text.h"

Json MapFile::ReadTree(std::string_view file) {
    if (file.size() > MAX_BYTES) throw Violation("it is too large");
    const auto bytes = Crypto::FromBase64(file);
    if (!bytes) throw Violation("it is not Base64");
    const Json tree = Json::FromBinary(*bytes);
    if (!tree) throw Violation("it is damaged");
    return tree;
}

Json MapFile::ReadList(const Json& record, std::string_view key, int most) {
    const Json list = record[key];
    if (list.Count() > most) throw Violation(Text::Format("\"{0}\" has more than {1} entries", key, most));
    return list;
}

std::string MapFile::ReadName(const Json& value) {
    // The limit is in bytes, so a name outside ASCII may have fewer characters than that.
    if (value.View().size() > MAX_NAME_BYTES) throw Violation("a name is too long");
    return value.AsText();
}

float MapFile::ReadDistance(const Json& value) {
    const float distance = value.AsFloat();
    // NaN needs its own test, because comparing it with the limit gives false; infinity fails the
    // comparison.
    if (std::isnan(distance) || std::abs(distance) > MAX_DISTANCE) throw Violation("a distance is too large");
    return distance;
}

Vector2 MapFile::ReadPoint(const Json& value) { return {ReadDistance(value["x"]), ReadDistance(value["y"])}; }

TileIndexer MapFile::ReadCell(const Json& value) {
    const TileIndexer cell{value["x"].AsInt(), value["y"].AsInt()};
    for (const int part : {cell.x, cell.y})
        if (part < -MAX_COORDINATE || part > MAX_COORDINATE) throw Violation("a cell is too far away");
    return cell;
}

std::shared_ptr<const std::vector<TileIndexer>> MapFile::ReadIndexes(const Json& record) {
    std::vector<TileIndexer> cells;
    for (const Json cell : ReadList(record, "indexes", MAX_CELLS).Items()) cells.push_back(ReadCell(cell));
    return std::make_shared<const std::vector<TileIndexer>>(std::move(cells));
}
