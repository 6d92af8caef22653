/*
 * Turns animation numbers into the names of animator states, and explosion numbers into
 * directions. GetLabel searches a table of runs of consecutive numbers. BlockStateNames calls it
 * once for each number in its range and keeps the results with the prefix in front, so that a
 * later look-up is a plain array access.
 */
#include "puzzle/blocks/EBlockAnimationType.h"

#include "puzzle/board/EDirection.h"

namespace {

struct AnimationLabel {
    int first;
    std::initializer_list<std::string_view> labels;  // of this type and those that follow it
};

// Labels are matched by place, so each run must follow the order of the enum without gaps; one put
// in the middle shifts the names after it. The runs must not overlap either, as the first that
// fits is taken. EXPLOSION_TYPE_2 needs four entries because its numbers go up by twos, from 40 to
// 46.
const AnimationLabel ANIMATION_LABELS[] = {
    {EBlockAnimationType::IDLE_1, {"idle_1", "clear1"}},
    {EBlockAnimationType::IDLE3, {"idle3", "idle2", "idle1"}},
    {EBlockAnimationType::TENSION_TYPE_1_TOP,
     {"tension1_top1", "tension1_topright1", "tension1_right1", "tension1_bottomright1", "tension1_bottom1",
      "tension1_bottomleft1", "tension1_left1", "tension1_topleft1"}},
    {EBlockAnimationType::TENSION_TYPE_2_TOP,
     {"tension1_top2", "tension1_right2", "tension1_bottom2", "tension1_left2"}},
    {EBlockAnimationType::TENSION_TYPE_3, {"tension2_center1", "tension2_center2", "tension1"}},
    {EBlockAnimationType::STRETCH_HORIZONTAL,
     {"stretch1_width1", "stretch1_height1", "stretch1_topleft1", "stretch1_topright1"}},
    {EBlockAnimationType::EXPLOSION_TYPE_1_TOP,
     {"explode2_top1", "explode2_topright1", "explode2_right1", "explode2_bottomright1", "explode2_bottom1",
      "explode2_bottomleft1", "explode2_left1", "explode2_topleft1"}},
    {EBlockAnimationType::EXPLOSION_TYPE_2_TOP, {"explode2_top2"}},
    {EBlockAnimationType::EXPLOSION_TYPE_2_RIGHT, {"explode2_right2"}},
    {EBlockAnimationType::EXPLOSION_TYPE_2_BOTTOM, {"explode2_bottom2"}},
    {EBlockAnimationType::EXPLOSION_TYPE_2_LEFT, {"explode2_left2"}},
    {EBlockAnimationType::EXPLOSION_DEFAULT, {"explode1", "explode2"}},
    {EBlockAnimationType::JUMP, {"jump1", "settle1", "cution1", "cution2"}},
    {EBlockAnimationType::HINT_TOP, {"hint1_top1", "hint1_right1", "hint1_bottom1", "hint1_left1", "hint1_center1"}},
    {EBlockAnimationType::CREATE, {"create1"}},
    {EBlockAnimationType::APPEAR,
     {"appear", "disappear", "remove", "shake", "dive1", "shock1", "explode1", "explode2", "explode3"}},
    {EBlockAnimationType::ROTATE,
     {"rotate1", "cast1", "move1", "fly1", "gauge1", "drop1", "hit1", "appear2", "slide1", "shake_idle", "stop1"}},
    {EBlockAnimationType::CLEANER_TARGETING, {"cleanertargeter1", "move2", "trail1"}},
    {EBlockAnimationType::FADE_IN, {"fade_in1"}},
    {EBlockAnimationType::REMOVE_1, {"remove1", "remove2", "remove3"}},
    {EBlockAnimationType::OPEN, {"open1", "close1", "change1", "loop1"}},
    {EBlockAnimationType::SLICE, {"slice1"}},
};

}  // namespace

std::string_view EBlockAnimationTypeUtil::GetLabel(int type) {
    // CUTION_VERTICAL, 63, falls in the run from 61, and 63 - 61 = 2 picks "cution1". The size is
    // cast to int because some runs start below zero: unsigned, -3 + 3 would give an end of 0 that
    // no negative type is below.
    for (auto& [first, labels] : ANIMATION_LABELS)
        if (type >= first && type < first + int(labels.size())) return labels.begin()[type - first];
    return "";
}

int EBlockAnimationTypeUtil::GetExplosionDirection(int type) {
    // These numbers are two apart, so no subtraction gives their direction and each is named.
    switch (type) {
        case EBlockAnimationType::EXPLOSION_TYPE_2_TOP: return EDirection::TOP;
        case EBlockAnimationType::EXPLOSION_TYPE_2_RIGHT: return EDirection::RIGHT;
        case EBlockAnimationType::EXPLOSION_TYPE_2_BOTTOM: return EDirection::BOTTOM;
        case EBlockAnimationType::EXPLOSION_TYPE_2_LEFT: return EDirection::LEFT;
    }
    // EXPLOSION_TYPE_1_RIGHT is 32, and 32 - 30 = 2 is its direction. A result outside START to
    // END becomes NONE.
    const int direction = type - EBlockAnimationType::EXPLOSION_TYPE_1_DELTA;
    return direction >= EDirection::START && direction <= EDirection::END ? direction : int(EDirection::NONE);
}

// Slot 0 belongs to IDLE_1, -6, and the last of the 273 to SLICE, 266. Numbers in between that
// have no label hold the bare prefix. A type added outside this range needs FIRST or LAST moved.
BlockStateNames::BlockStateNames(std::string_view prefix) : _prefix(prefix) {
    for (int type = FIRST; type <= LAST; ++type)
        _names[size_t(type - FIRST)] = _prefix + std::string(EBlockAnimationTypeUtil::GetLabel(type));
}

// The reference points into this object and lives no longer than it does.
const std::string& BlockStateNames::operator[](int animationType) const {
    return animationType >= FIRST && animationType <= LAST ? _names[size_t(animationType - FIRST)] : _prefix;
}
