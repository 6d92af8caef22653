#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"

namespace ServerStatics {
struct AssetbundleUrl;
}

// Finds bundles in the table Statics::Instance().assetbundle_url.
namespace AssetbundleUrlExtension {

using Row = std::shared_ptr<ServerStatics::AssetbundleUrl>;
using Table = OrderedMap<int, Row>;

// Of several rows with this id, the one for the newest client version. Null when there is none.
Row Get(const Table& table, std::string_view id);
// The bundles that the game downloads, the most urgent first.
std::vector<Row> GetList(const Table& table);

// What WorldMapAssetBundleManager knows the bundle by; "" when the game's table has no such id.
std::string GetPath(std::string_view id);

}  // namespace AssetbundleUrlExtension
