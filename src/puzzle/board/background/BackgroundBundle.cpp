/*
 * Loads the art of the stage backgrounds, from the downloaded bundle where it has the asset and
 * otherwise, for most kinds, from what is built in. The loaders that can fall back ask BundleWith
 * for the name first, so a bundle that lacks an asset does not hide the built-in one.
 */
#include "puzzle/board/background/BackgroundBundle.h"

#include <algorithm>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "engine/files/Bundle.h"
#include "engine/files/Resources.h"
#include "engine/files/TextAsset.h"
#include "engine/values/Text.h"
#include "puzzle/board/background/InGameBGPainter.h"

namespace {

constexpr const char* BACKGROUND_BUNDLE_ID = "ingame_bg";
// Only motions and sceneries are looked up under this folder; sheets use their bare name.
constexpr const char* BUILT_IN = "Prefabs/Ingame/LocalBundle/";

Ref<Bundle> DownloadedBackgrounds() {
    using enum WorldMapAssetBundleManager::EBundleStatus;
    const std::string path = AssetbundleUrlExtension::GetPath(BACKGROUND_BUNDLE_ID);
    const auto status = WorldMapAssetBundleManager::CheckBundleStatus(path);
    // In any other state there is no bundle to use yet, and null sends the callers to their
    // fallback.
    return status == IsNotLoadedMemory || status == Done ? WorldMapAssetBundleManager::LoadAssetBundle(path) : nullptr;
}

Ref<Bundle> BundleWith(std::string_view asset) {
    const Ref<Bundle> bundle = DownloadedBackgrounds();
    if (!bundle) return nullptr;
    const std::vector<std::string> names = bundle->Names();
    return std::ranges::find(names, asset) != names.end() ? bundle : nullptr;
}

}  // namespace

// Asking is not free of effects: it goes through LoadAssetBundle when the status allows it.
bool BackgroundBundle::IsDownloaded() { return bool(DownloadedBackgrounds()); }

bool BackgroundBundle::Has(int background) {
    // This background counts as present without a look at the bundle.
    return background == InGameBGPainter::BG_ID_WORLD_1_AREA_1 ||
           BundleWith(Text::Format("background_ep{0}", background));
}

std::vector<Ref<Sprite>> BackgroundBundle::LoadSheet(std::string_view name) {
    const Ref<Bundle> bundle = BundleWith(name);
    return bundle ? bundle->LoadAll<Sprite>(name) : Resources::LoadAll<Sprite>(name);
}

std::vector<Ref<Sprite>> BackgroundBundle::LoadBackdrop(int background) {
    const bool isKitchen = background == InGameBGPainter::BG_ID_WORLD_1_AREA_1;
    return LoadSheet(isKitchen ? "bg_day" : Text::Format("backdrop_ep{0}", background));
}

// There is no built-in fallback here, so callers have to expect null while the bundle is not
// available.
Ref<Sprite> BackgroundBundle::LoadSprite(std::string_view name) {
    const Ref<Bundle> bundle = DownloadedBackgrounds();
    return bundle ? bundle->Load<Sprite>(name) : nullptr;
}

Ref<Template> BackgroundBundle::LoadMotion(std::string_view name) {
    const Ref<Bundle> bundle = BundleWith(name);
    return bundle ? bundle->Load<Template>(name) : Template::Load(BUILT_IN + std::string(name));
}

Json BackgroundBundle::LoadScenery(int background) {
    // The same name serves both sources: background 3 is scenery_ep3 in the bundle and in the
    // built-in folder.
    const std::string name = Text::Format("scenery_ep{0}", background);
    const Ref<Bundle> bundle = BundleWith(name);
    return Json::Parse(bundle ? bundle->Load<TextAsset>(name)->text : Resources::Text(BUILT_IN + name));
}
