#pragma once

#include "engine/Math.h"

// How far the camera may go over the world map, in the units in which the map is drawn. The inner limits are those of
// the ground; the others leave half a tile around it.
namespace GameConfig {

inline Vector2 WORLD_CAMERA_LEFT_LIMIT, WORLD_CAMERA_RIGHT_LIMIT, WORLD_CAMERA_TOP_LIMIT, WORLD_CAMERA_BOTTOM_LIMIT;
inline Vector2 WORLD_CAMERA_LEFT_INNER_LIMIT, WORLD_CAMERA_RIGHT_INNER_LIMIT, WORLD_CAMERA_TOP_INNER_LIMIT,
    WORLD_CAMERA_BOTTOM_INNER_LIMIT;

void ProcessCameraLimit();  // for the world where the player is, once its map was read

}  // namespace GameConfig
