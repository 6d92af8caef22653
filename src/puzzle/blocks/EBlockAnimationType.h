#pragma once

#include <array>
#include <string>
#include <string_view>

// The animations of blocks. Kept as plain numbers, since the directed ones are counted up by EDirection.
namespace EBlockAnimationType {
enum : int {
    IDLE = -1,
    IDLE2 = -2,
    IDLE3 = -3,
    CLEAR = -5,
    IDLE_1 = -6,

    // Leans away from a blast beside it: the direction of the push.
    TENSION_START = 0,
    TENSION_TYPE_1_TOP = 0,
    TENSION_TYPE_1_TOP_RIGHT,
    TENSION_TYPE_1_RIGHT,
    TENSION_TYPE_1_BOTTOM_RIGHT,
    TENSION_TYPE_1_BOTTOM,
    TENSION_TYPE_1_BOTTOM_LEFT,
    TENSION_TYPE_1_LEFT,
    TENSION_TYPE_1_TOP_LEFT,
    TENSION_TYPE_2_TOP = 11,
    TENSION_TYPE_2_RIGHT,
    TENSION_TYPE_2_BOTTOM,
    TENSION_TYPE_2_LEFT,
    TENSION_TYPE_3 = 21,
    TENSION_TYPE_4,
    TENSION_NORMAL,
    TENSION_END = 23,

    STRETCH_HORIZONTAL = 26,
    STRETCH_VERTICAL,
    STRETCH_LT,
    STRETCH_RT,

    // Bursts, towards a side or where it stands.
    EXPLOSTION_START = 30,
    EXPLOSION_TYPE_1_DELTA = 30,  // plus an EDirection
    EXPLOSION_TYPE_1_TOP = 30,
    EXPLOSION_TYPE_1_TOP_RIGHT,
    EXPLOSION_TYPE_1_RIGHT,
    EXPLOSION_TYPE_1_BOTTOM_RIGHT,
    EXPLOSION_TYPE_1_BOTTOM,
    EXPLOSION_TYPE_1_BOTTOM_LEFT,
    EXPLOSION_TYPE_1_LEFT,
    EXPLOSION_TYPE_1_TOP_LEFT,
    EXPLOSION_TYPE_2_TOP = 40,
    EXPLOSION_TYPE_2_RIGHT = 42,
    EXPLOSION_TYPE_2_BOTTOM = 44,
    EXPLOSION_TYPE_2_LEFT = 46,
    EXPLOSION_DEFAULT = 51,
    EXPLOSION_SPECIAL_EVENT_BLOCK,
    EXPLOSION_END = 52,

    JUMP = 61,
    SETTLE,
    CUTION_VERTICAL = 63,
    CUTION_HORIZONTAL,
    HINT_TOP = 81,
    HINT_RIGHT,
    HINT_BOTTOM,
    HINT_LEFT,
    HINT_CENTER,
    CREATE = 101,

    APPEAR = 201,
    DISAPPEAR,
    REMOVE,
    SHAKE,
    DIVE,
    SHOCK,
    EXPLODE_LV_1 = 207,
    EXPLODE_LV_2,
    EXPLODE_LV_3,
    ROTATE = 211,
    CAST,
    MOVE,
    FLY,
    GAUGE,
    DROP,
    HIT,
    APPEAR_2,
    SLIDE,
    SHAKE_IDLE,
    STOP,
    CLEANER_TARGETING = 231,
    MOVE_2,
    TRAIL,
    FADE_IN = 241,
    REMOVE_1 = 251,
    REMOVE_2,
    REMOVE_3,
    OPEN = 261,
    CLOSE,
    CHANGE,
    LOOP,
    SLICE = 266,
};
}

namespace EBlockAnimationTypeUtil {

std::string_view GetLabel(int type);  // of the animator's state, without the block's prefix; "" for none
constexpr bool IsTensionAnimation(int type) {
    return type >= EBlockAnimationType::TENSION_START && type <= EBlockAnimationType::TENSION_END;
}
constexpr bool IsExplosionAnimation(int type) {
    return type >= EBlockAnimationType::EXPLOSTION_START && type <= EBlockAnimationType::EXPLOSION_END;
}
constexpr bool IsCutionAnimation(int type) {
    return type == EBlockAnimationType::CUTION_VERTICAL || type == EBlockAnimationType::CUTION_HORIZONTAL;
}
constexpr bool IsIdleAnimation(int type) {
    return type == EBlockAnimationType::IDLE || type == EBlockAnimationType::IDLE_1;
}
int GetExplosionDirection(int type);  // EDirection, NONE for one without

}  // namespace EBlockAnimationTypeUtil

// The full names of a block's states, made once for its prefix:
//
//   static const BlockStateNames names("FX1_block1_");
//   animator->Animate(names[EBlockAnimationType::JUMP]);          // "FX1_block1_jump1"
class BlockStateNames {
public:
    explicit BlockStateNames(std::string_view prefix);
    const std::string& operator[](int animationType) const;  // the bare prefix for an unknown type

private:
    static constexpr int FIRST = EBlockAnimationType::IDLE_1, LAST = EBlockAnimationType::SLICE;
    std::array<std::string, LAST - FIRST + 1> _names;
    std::string _prefix;
};
