#pragma once

#include <string_view>
#include <vector>

#include "engine/objects/Object.h"

class Sprite;

// The downloaded bundles, by the paths that AssetbundleUrlExtension gives.
// Not built: downloading content
class WorldMapAssetBundleManager {
public:
    enum class EBundleStatus { DoesNotSetupStatics, Downloading, IsNotLoadedMemory, Done };

    static EBundleStatus CheckBundleStatus(std::string_view /*path*/) { return EBundleStatus::DoesNotSetupStatics; }
    static void LoadAllAssets(std::string_view /*path*/) {}

    // None when the bundle or the asset is missing.
    template <class T> static Ref<T> GetObject(std::string_view /*path*/, std::string_view /*name*/) { return nullptr; }
    static std::vector<Ref<Sprite>> GetSpriteSheetInChildren(std::string_view /*path*/, std::string_view /*name*/) {
        return {};
    }

    // What was downloaded but is not on disk yet.
    static bool CheckCachDataDownloadDone() { return true; }
    static void SaveCachDataToLocal(bool /*atOnce*/) {}
};
