#pragma once

#include <string_view>

// Downloads the bundles that the game needs, while the player is in the first stages.
class AssetbundleManager {
public:
    static AssetbundleManager& Instance() {
        static AssetbundleManager manager;
        return manager;
    }

    bool HasAssetBundle(std::string_view /*path*/) const { return false; }
    bool IsFullScreenDownloading() const { return false; }
    bool SkipGoToWorldMap() const { return false; }  // the world map's bundles are still on their way
    void WaitDownloadAndMoveWorldMap(bool showsIntroScene);
};
