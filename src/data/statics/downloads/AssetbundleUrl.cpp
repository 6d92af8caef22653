#include "data/statics/downloads/AssetbundleUrl.h"

#include <algorithm>

#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsAssetbundleUrl = TableReader::Add("assetbundle_url", &StaticTables::assetbundle_url);

namespace ServerStatics {

void AssetbundleUrl::Describe(Fields& field) {
    field("index", index);
    field("id", id);
    field("path", _path);
    field("cdn_version", cdn_version);
    field("built_in_version", built_in_version);
    field("type", type);
    field("market", market);
    field("min_version", min_version);
    field("max_version", max_version);
    field("inc_country", inc_country);
    field("dec_country", dec_country);
    field("order", order);
}

std::string AssetbundleUrl::path() const {
    return Text::Format("{0}.v{1}", _path, std::max(built_in_version, cdn_version));
}

bool AssetbundleUrl::CheckEnabled(std::string_view textureSize) const {
    return RowFilter::IsForClient(*this) && RowFilter::Holds(type, textureSize);
}

}  // namespace ServerStatics
