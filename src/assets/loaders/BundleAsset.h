#pragma once

#include <string_view>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"

// An asset of the bundle with this id. Null when the table lacks the bundle, the device its file or the file the asset.
template <class T> Ref<T> BundleAsset(std::string_view bundleId, std::string_view name) {
    const std::string path = AssetbundleUrlExtension::GetPath(bundleId);
    return path.empty() ? nullptr : WorldMapAssetBundleManager::GetObject<T>(path, name);
}
