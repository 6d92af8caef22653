#pragma once

#include <string>
#include <string_view>

// Files that the game downloads by what they are for: "sound", say.
// Not built: downloading content
namespace DataUrlExtension {

inline std::string GetUrl(std::string_view /*group*/) { return {}; }       // "" when there is none
inline std::string GetFullPath(std::string_view /*group*/) { return {}; }  // of the copy on this device

}  // namespace DataUrlExtension
