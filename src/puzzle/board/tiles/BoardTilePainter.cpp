#include "puzzle/board/tiles/BoardTilePainter.h"

#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/EBoardTileType.h"

// Both rails share a picture, and so do both crossings.
static int PictureOf(int type) {
    switch (type) {
        case EBoardTileType::TRAM_RAIL_V: return EBoardTileType::TRAM_RAIL_H;
        case EBoardTileType::TRAM_RAIL_CROSS_WITHOUT_TUNNEL: return EBoardTileType::TRAM_RAIL_CROSS;
        default: return type;
    }
}

void BoardTilePainter::SetSprite(const BoardTile& tile) {
    const bool isPlain = tile.Type() == EBoardTileType::NOT_EXIST || tile.Type() == EBoardTileType::NORMAL;
    tile.Renderer()->sprite = isPlain ? nullptr : GetSprite(std::to_string(PictureOf(tile.Type())));
    tile.Renderer()->SetVisible(true);
}

Ref<Sprite> BoardTilePainter::GetSprite(std::string_view number) {
    return InGameResourceManager::it().GetSprite(number, "boardTiles");
}
