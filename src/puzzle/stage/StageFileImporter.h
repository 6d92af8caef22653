#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "puzzle/stage/StageData.h"

// Reads stage files: JSON, or the compressed form in which tables carry whole stages (Base64 of BZip2 of the JSON's
// binary form).
//
// The board takes the size of the stage that was read. A file that is damaged, names cells that its board doesn't have
// or types and directions that the game doesn't know, or has fewer than two colours, gives none and one line in the
// log, and leaves the board as it is. Unknown members are ignored.
namespace StageFileImporter {

std::optional<StageData> Import(const std::string& path);  // "Compressed" in the path tells the form
std::optional<StageData> ImportWithData(std::string_view text, bool compressed);
std::optional<StageData> ImportWithCompressedData(std::string_view text);
std::optional<StageData> Parse(const Json& json);

}  // namespace StageFileImporter
