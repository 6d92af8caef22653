/*
 * Derives the camera's limits from the corner cells of the tile grid, so it has to run again when
 * the world or the grid's size changes.
 */
#include "world/camera/WorldCameraLimits.h"

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "world/TileIndexer.h"
#include "world/TilePlaces.h"

void GameConfig::ProcessCameraLimit() {
    const bool isHalloween = GetWorldInfo() == halloween_19;  // its ground is smaller and lies higher
    // With 100 columns the last one is 99, or 94 in the Halloween world.
    const int lastRow = WORLD_TILE_ROW_COUNT - 1, lastColumn = WORLD_TILE_COL_COUNT - 1 - (isHalloween ? 5 : 0);
    const auto place = [](int row, int column, float height = 0) -> Vector2 {
        return ExtensionMethod::ConvertToWorldPosition({row, column}, height);
    };
    WORLD_CAMERA_TOP_INNER_LIMIT = place(lastRow - (isHalloween ? 2 : 0), lastColumn);
    // Only this tip is given a height; the others are placed at 0.
    WORLD_CAMERA_BOTTOM_INNER_LIMIT = place(0, 0, isHalloween ? 600 : 0);
    WORLD_CAMERA_LEFT_INNER_LIMIT = place(0, lastColumn);
    WORLD_CAMERA_RIGHT_INNER_LIMIT = place(isHalloween ? WORLD_TILE_ROW_COUNT - 30 : lastRow, 0);

    // The inner limits are points of the outermost cells, so each is pushed outward by half a tile
    // along its own axis.
    WORLD_CAMERA_TOP_LIMIT = WORLD_CAMERA_TOP_INNER_LIMIT + Vector2{0, TILE_HEIGHT * 0.5f};
    WORLD_CAMERA_BOTTOM_LIMIT = WORLD_CAMERA_BOTTOM_INNER_LIMIT - Vector2{0, TILE_HEIGHT * 0.5f};
    WORLD_CAMERA_LEFT_LIMIT = WORLD_CAMERA_LEFT_INNER_LIMIT - Vector2{TILE_WIDTH * 0.5f, 0};
    WORLD_CAMERA_RIGHT_LIMIT = WORLD_CAMERA_RIGHT_INNER_LIMIT + Vector2{TILE_WIDTH * 0.5f, 0};
}
