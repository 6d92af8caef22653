#include "puzzle/board/background/InGameBGSpriteImporter.h"

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "engine/files/Resources.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/board/background/InGameBGPainter.h"

static const bool knowsInGameBGSpriteImporter = ComponentClasses::Add<InGameBGSpriteImporter>("InGameBGSpriteImporter");

void InGameBGSpriteImporter::Describe(Fields& field) { field("layer", _type); }

std::string InGameBGSpriteImporter::GetFilePath() const {
    const int background = InGameBGPainter::GetBgEpisodeId();
    if (_type == ELayer::BACKGROUND) return Text::Format("background_ep{0}", background);
    return InGameBGPainter::UseDefaultBoardTile(background) ? "boardTile_default"
                                                            : Text::Format("boardTile_ep{0}", background);
}

void InGameBGSpriteImporter::InitData() {
    using enum WorldMapAssetBundleManager::EBundleStatus;
    const std::string bundle = AssetbundleUrlExtension::GetPath("ingame_bg");
    const auto status = WorldMapAssetBundleManager::CheckBundleStatus(bundle);
    _sprites = status == IsNotLoadedMemory || status == Done
                   ? WorldMapAssetBundleManager::GetSpriteSheetInChildren(bundle, GetFilePath())
                   : Resources::LoadAll<Sprite>(GetFilePath());
}
