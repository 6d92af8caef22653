#pragma once

#include <string_view>

#include "engine/objects/Object.h"

class BoardTile;
class Sprite;

// The pictures of the floors.
namespace BoardTilePainter {

void SetSprite(const BoardTile& tile);           // that of its type; plain floor has none
Ref<Sprite> GetSprite(std::string_view number);  // "boardTiles_11" for "11"

}  // namespace BoardTilePainter
