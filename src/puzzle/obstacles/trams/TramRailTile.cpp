/*
 * Draws one piece of track, turned to fit its tile type, and lifts crossings towards the obstacle
 * layer when the stage has a tram controller.
 */
#include "puzzle/obstacles/trams/TramRailTile.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"

COMPONENT(TramRailTile);

void TramRailTile::InitData(int cell, int type) {
    BoardTile::InitData(cell, type);
    Draw();
    // The renderer's position is relative to the tile, so the height is a difference of layer
    // depths, not a depth of its own. Other pieces stay at 0.
    const float raised = LayerManager::LAYER_DEPTH_OBSTACLE - LayerManager::LAYER_DEPTH_BOARD + DEPTH_BEHIND_TUNNELS;
    _renderer->transform->SetLocalPosition({0, 0, ZPosChangeRequired() ? raised : 0});
    transform->SetLocalRotation(EBoardTileTypeUtil::GetTramTileRotateAngle(type));
}

bool TramRailTile::ZPosChangeRequired() const {
    return MissionBlockManager::it().TramController() && _type == EBoardTileType::TRAM_RAIL_CROSS;
}
