/*
 * Reaches the walk grid through the map's object manager and checks each link, so that callers may
 * ask before a map exists.
 */
#include "tools/mapeditor/MapCell.h"

#include "world/WorldMapManager.h"
#include "world/objects/WorldObjectManager.h"

const GridNode* NodeAtCell(TileIndexer cell) {
    const auto map = WorldMapManager::Instance();
    const auto objects = map ? map->ObjectManager() : nullptr;
    return objects && objects->Grid() ? objects->Grid()->Get(cell.x, cell.y) : nullptr;
}
