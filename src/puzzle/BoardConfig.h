#pragma once

#include "core/GameConfig.h"

// The size of the board and how its blocks move. Lengths are design pixels, times seconds.
namespace GameConfig {

inline constexpr int BLOCK_WIDTH = 66, BLOCK_HEIGHT = 66;
inline constexpr int BLOCK_HALF_WIDTH = BLOCK_WIDTH / 2, BLOCK_HALF_HEIGHT = BLOCK_HEIGHT / 2;
inline constexpr int DEFAULT_ROW_BLOCK_COUNT = 9, DEFAULT_COL_BLOCK_COUNT = 11;

// A board of the usual size stands in the middle of the screen.
inline constexpr int DISTANCE_Y = 0;
inline constexpr int BLOCK_RANGE_X = (RESOLUTION_WIDTH - BLOCK_WIDTH * DEFAULT_COL_BLOCK_COUNT) / 2;
inline constexpr int BLOCK_RANGE_Y = (RESOLUTION_HEIGHT - BLOCK_HEIGHT * DEFAULT_ROW_BLOCK_COUNT) / 2;
inline constexpr int LEFT_EDGE_POS_X = BLOCK_RANGE_X;
inline constexpr int RIGHT_EDGE_POS_X = BLOCK_RANGE_X + BLOCK_WIDTH * DEFAULT_COL_BLOCK_COUNT;
inline constexpr int BOTTOM_EDGE_POS_Y = BLOCK_RANGE_Y;
inline constexpr int TOP_EDGE_POS_Y = BLOCK_RANGE_Y + BLOCK_HEIGHT * DEFAULT_ROW_BLOCK_COUNT;
inline constexpr int START_POS_X = BLOCK_HALF_WIDTH + BLOCK_RANGE_X;  // centre of the first column
inline constexpr int START_POS_Y = BLOCK_HALF_HEIGHT + BLOCK_RANGE_Y + BLOCK_HEIGHT * (DEFAULT_ROW_BLOCK_COUNT - 1);

inline constexpr float BLOCK_SLIDING_INITIAL_SPEED = 100;
inline constexpr float BLOCK_SLIDING_ACCELERATION = 1800;
inline constexpr float BLOCK_SLIDING_MAX_DISTANCE_PER_FRAME = 1000;
inline constexpr float BLOCK_SKIP_SLIDE_TIME = 0.03f;
inline constexpr float DELAY_SLIDING_BLOCK = 0.25f;  // from a removal to the refill of its cell
inline constexpr float BLOCK_SLIDING_DELAY_AFTER_FX = 0.25f;
inline constexpr float BLOCK_COMPOSITION_STRETCH_ANI_DELAY = 0.05f;  // blocks that merge into a special one
inline constexpr float BLOCK_COMPOSITION_TIME = 0.15f;
inline constexpr float BLOCK_COMPOSITION_LOCK_TIME = 0.25f;
inline constexpr float BLOCK_NOT_SWAPPABLE_TIME = 0.5f;
inline constexpr float BLOCK_CUTSION_TIME = 0.8f;  // the bounce of a landed block
inline constexpr float BLOCK_CUTION_HEIGHT_1 = -5, BLOCK_CUTION_HEIGHT_2 = 2, BLOCK_CUTION_HEIGHT_3 = -1,
                       BLOCK_CUTION_HEIGHT_4 = 0.5f;
inline constexpr float BLOCK_CUTSION_HEIGHT = -5;
inline constexpr float BLOCK_CUTSION_SCALE = 0.03f;

}  // namespace GameConfig
