#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"

namespace ServerStatics {
struct DataUrl;
}

// The data files of the table Statics::Instance().data_url: the catalogue of sounds, and the map and the story scripts
// of each world. The device keeps one file for each group.
namespace DataUrlExtension {

using Row = std::shared_ptr<ServerStatics::DataUrl>;
using Table = OrderedMap<int, Row>;

inline constexpr const char* SOUND = "sound";
inline constexpr const char* MISSION = "mission";
inline constexpr const char* WORLD = "world";
std::string TILED();       // the group of the present world's map
std::string LUA_SCRIPT();  // the group of the present world's story scripts

// Of several rows of this group, the one for the newest client version. Null when there is none.
Row Get(const Table& table, std::string_view group);
std::vector<Row> GetList(const Table& table);  // that row of each group

std::string GetFullPath(const ServerStatics::DataUrl& row);  // of the copy on this device
// The same two by group, from the game's table; "" when it has no such group.
std::string GetUrl(std::string_view group);
std::string GetFullPath(std::string_view group);

bool IsMap(const ServerStatics::DataUrl& row);
bool IsScript(const ServerStatics::DataUrl& row);
// Whether the text has the form of its group's files. A part of such a file has not, nor has an error page.
bool IsReadable(const ServerStatics::DataUrl& row, std::string_view text);

// Replaces the group's file. False when it can't be written; the old file is then still there.
[[nodiscard]] bool WriteFile(const ServerStatics::DataUrl& row, std::string_view text);
void RemoveFilesWithGroup(const ServerStatics::DataUrl& row);

}  // namespace DataUrlExtension
