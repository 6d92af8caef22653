#pragma once

// The role of a car in its train. A train of one car has only a head.
enum class ETramType { NONE = -1, HEAD, MIDDLE, TAIL };

// The pictures of a car. Top, bottom, right and left say where it travels; each kind is a sum of the deltas.
namespace ETramBlockSpriteType {
enum : int {
    V_TOP_HEAD = 0,
    V_TOP_TAIL = 1,
    V_BOTTOM_HEAD = 10,
    V_BOTTOM_TAIL = 11,
    V_MID = 20,
    V_MID_SIGN = 21,
    H_RIGHT_HEAD = 100,
    H_RIGHT_TAIL = 101,
    H_LEFT_HEAD = 110,
    H_LEFT_TAIL = 111,
    H_MID = 120,
    H_MID_SIGN = 121,
};
inline constexpr int DELTA_TAIL = 1, DELTA_LEFT_OR_BOTTOM = 10, DELTA_MID = 20, DELTA_HORIZON = 100;
}  // namespace ETramBlockSpriteType

// How the stand-in for a car moves in a tunnel's arch: up, before it turns to a side or leaves; or down.
enum class EFakeTramType { NONE = -1, TO_LEFT_OR_RIGHT, TO_BOTTOM };
