/*
 * Works out which sheet a layer needs from its type and the background of the stage, and loads it
 * through BackgroundBundle when InitData is called.
 */
#include "puzzle/board/background/InGameBGSpriteImporter.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/board/background/BackgroundBundle.h"
#include "puzzle/board/background/InGameBGPainter.h"

COMPONENT(InGameBGSpriteImporter);

void InGameBGSpriteImporter::Describe(Fields& field) { field("layer", _type); }

std::string InGameBGSpriteImporter::GetFilePath() const {
    const int background = InGameBGPainter::GetBgEpisodeId();
    // Only board tiles can fall back on a shared sheet; this layer goes by number, so background 3
    // gives "background_ep3".
    if (_type == ELayer::BACKGROUND) return Text::Format("background_ep{0}", background);
    return InGameBGPainter::UseDefaultBoardTile(background) ? "boardTile_default"
                                                            : Text::Format("boardTile_ep{0}", background);
}

void InGameBGSpriteImporter::InitData() { _sprites = BackgroundBundle::LoadSheet(GetFilePath()); }
