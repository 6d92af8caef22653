#pragma once

#include <string_view>

// The short effects of a stage.
enum class EInGameEffect : int {
    BLOCK_EXPLOSION,
    BLOCK_EXPLOSION_WIDE,
    BLOCK_EXPLOSION_SPECIAL_CROSS,
    BLOCK_EXPLOSION_SPECIAL_LT,
    BLOCK_EXPLOSION_SPECIAL_RAINBOW,
    BLOCK_EXPLOSION_SPECIAL_CLEANER,
    BLOCK_SWIPE,
    BLOCK_SETTLE,
    RAINBOW_LINK,
    RAINBOW_CAST,
    RAINBOW_BULLET,
    RAINBOW_BLOCK_SHOCK,
    BOARD_TILE_EXPLOSION,
    BOARD_TILE_EDGE,
    BOARD_TILE_EDGE_V2,
    BOARD_SEA_SPREAD,
    BOARD_SEA_SHORELINE,
    CLEANER_SHOOTING_TRAIL,
    CREATE_LAST_PANG_ENERGY,
    ARRIVED_LAST_PANG_ENERGY,
    CREATE_LAST_PANG_BULLET,
    ARRIVED_LAST_PANG_BULLET,
    LAST_PANG_BULLET_HIT,
    LIGHT_GLITTER,
    CAN_BLOCK_CAST,
    CAN_BLOCK_EXPLOSION,
    DRONE_CHARGING,
    GRAVITY_DIRECTION,
    LASTPANG_TURN_FX,
    LASTPANG_BILL_FX,
    BLOCK_CURSOR,
    CANDY_BLOCK_EXPLOSION,
    EVENT_COLLECT_FX,
    CUP_CAKE_BLOCK_EXPLOSION,
    RC_RECEIVER_EXPLOSION,
    BREAD_BOARD_TILE_EFFECT,
    CHAMS_TOBBLE_BOARD_EDGE_EFFECT,
    CHAMS_TOBBLE_SLIDING_EFFECT,
    HALLOWEEN_DOUBLE_BOMB_EXPLOSION_LV_1,
    HALLOWEEN_DOUBLE_BOMB_EXPLOSION_LV_2,
    CHRISTMAS_BLOCK_EXPLOSION,
    SPRING_BLOCK_EXPLOSION,
    PIZZA_BLOCK_EXPLOSION,
    QUILLON_BLOCK_EXPLOSION,
    PAINT_BUCKET_EXPLOSION,
    ICE_BOX_BLOCK_EXPLOSION,
    COUNT
};

// How near effects are; the smaller in front.
namespace EEffectDepth {
enum : int { UNDER_DIMMED = 2, DIMMED = 1, DEFAULT = 0, UPPER_DIMMED = -1, HINT = -2, ECT = -3 };
}

namespace InGameEffectPath {
std::string_view GetPath(EInGameEffect type);  // the path of the effect's template; "" for none
}

// What EffectPool can play: one of these effects, or the template of one that only a single obstacle has.
struct PlayableEffect {
    PlayableEffect(EInGameEffect type) : type(type), path(InGameEffectPath::GetPath(type)) {}
    constexpr PlayableEffect(const char* path = "") : path(path) {}

    EInGameEffect type = EInGameEffect::COUNT;
    std::string_view path;
};
