#pragma once

#include <string>
#include <string_view>

// Where bundles are found.
// Not built: downloading content
namespace AssetbundleUrlExtension {

inline std::string GetPath(std::string_view /*id*/) { return {}; }  // "" when there is no such bundle

}  // namespace AssetbundleUrlExtension
