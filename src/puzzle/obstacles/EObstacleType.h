/*
 * Gives each obstacle its number and sorts the numbers into kinds, by range or by a single value.
 */
#pragma once

// What stands on the obstacle layer, by the numbers of the stage files.
namespace EObstacleType {

enum : int {
    NOT_DEFINED = -1,
    PRETZEL_START = 11,
    PRETZEL_LV_1 = 11,
    PRETZEL_LV_2 = 12,
    // An open end: the pretzels are 11 and 12, and 13 is none. STICK_END, in contrast, is itself a
    // stick.
    PRETZEL_END = 13,
    TRAM_TUNNEL_EDGE_HORIZON = 21,
    TRAM_TUNNEL_EDGE_VERTICAL = 22,
    TRAM_TUNNEL_CROSS_TOP = 23,
    TRAM_TUNNEL_CROSS_BOTTOM = 24,
    TRAM_TUNNEL_END_BOTTOM = 25,
    STICK_START = 101,
    DEFAULT_STICK = 101,
    STICK_END = 101,
    BUBBLE_WRAP = 111,
    ICY_NIGHT_SHIELD = 121,
};

}

namespace EObstacleTypeUtil {

inline bool IsLightObstacle(int type) {
    return type >= EObstacleType::PRETZEL_START && type < EObstacleType::PRETZEL_END;
}
inline bool IsStickType(int type) { return type == EObstacleType::DEFAULT_STICK; }
inline bool IsOneWayStickType(int type) { return !IsStickType(type); }
inline bool IsHavingLayer(int type) { return type == EObstacleType::PRETZEL_LV_1; }
// Both ends belong to the range here, so 21 and 25 are tunnels, unlike the range of
// IsLightObstacle, which leaves out its end.
inline bool IsTramTunnel(int type) {
    return type >= EObstacleType::TRAM_TUNNEL_EDGE_HORIZON && type <= EObstacleType::TRAM_TUNNEL_END_BOTTOM;
}

}  // namespace EObstacleTypeUtil
