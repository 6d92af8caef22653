/*
 * Enters the table of bundles, and works out a bundle's versioned path and whether it suits a
 * client and its texture size.
 */
#include "data/statics/downloads/AssetbundleUrl.h"

#include <algorithm>

#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsAssetbundleUrl = TableReader::Add("assetbundle_url", &StaticTables::assetbundle_url);

namespace ServerStatics {

void AssetbundleUrl::Describe(Fields& field) {
    FIELDS(field, index, id, _path, cdn_version, built_in_version, type, market, min_version, max_version, inc_country,
           dec_country, order);
}

// With 3 built in and 5 on the network the path ends in ".v5"; CheckBuiltIn is then false.
std::string AssetbundleUrl::path() const {
    return Text::Format("{0}.v{1}", _path, std::max(built_in_version, cdn_version));
}

bool AssetbundleUrl::CheckEnabled(std::string_view textureSize) const {
    return RowFilter::IsForClient(*this) && RowFilter::Holds(type, textureSize);
}

}  // namespace ServerStatics
