#pragma once

#include <cstddef>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/values/Json.h"
#include "world/TileIndexer.h"

// What the records of a map file are read with. The file is downloaded, so every count and number in it has a bound;
// all of these throw Violation for what is beyond it.
namespace MapFile {

inline constexpr std::size_t MAX_BYTES = 8 << 20;
inline constexpr int MAX_SIDE = 256;          // cells
inline constexpr int MAX_COORDINATE = 10000;  // of corners and offsets, which may lie outside the map
inline constexpr float MAX_DISTANCE = 1e6f;   // world units
inline constexpr int MAX_NAME_BYTES = 200;
inline constexpr int MAX_TILES = 2 * MAX_SIDE * MAX_SIDE;  // of the ground, and of all covers together
inline constexpr int MAX_OBJECTS = 20000;                  // of each kind
inline constexpr int MAX_CELLS = 4096;                     // in one list
inline constexpr int MAX_ENTRIES = 256;                    // in any other list

class Violation : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

Json ReadTree(std::string_view file);  // the file is Base64 of the tree's binary form

// A missing value reads as 0 or empty.
Json ReadList(const Json& record, std::string_view key, int most = MAX_ENTRIES);
std::string ReadName(const Json& value);
float ReadDistance(const Json& value);
Vector2 ReadPoint(const Json& value);
TileIndexer ReadCell(const Json& value);
std::shared_ptr<const std::vector<TileIndexer>> ReadIndexes(const Json& record);

}  // namespace MapFile
