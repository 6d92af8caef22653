#pragma once

#include <string_view>

#include "engine/Single.h"

// Downloads the bundles that the game needs, while the player is in the first stages.
// Not built: downloading content
class AssetbundleManager {
public:
    static AssetbundleManager& Instance() { return Single<AssetbundleManager>(); }

    bool HasAssetBundle(std::string_view /*path*/) const { return false; }
    bool IsFullScreenDownloading() const { return false; }
    bool SkipGoToWorldMap() const { return false; }  // the world map's bundles are still on their way
    void WaitDownloadAndMoveWorldMap(bool showsIntroScene);
};
