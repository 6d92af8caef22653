/*
 * Checks the numbering that ties animation types to the state names of an animator. A type is
 * looked up as a bare label or, through BlockStateNames, as a label behind a fixed prefix.
 * Directional animations add an offset to a base number, and that offset can be read back from
 * explosions.
 */
#include "puzzle/blocks/EBlockAnimationType.h"

#include <gtest/gtest.h>

#include "puzzle/board/EDirection.h"

TEST(EBlockAnimationType, HasALabelForEachAnimation) {
    const struct {
        int type;
        const char* label;
    } cases[] = {
        {-1, "idle1"},
        {-2, "idle2"},
        {-3, "idle3"},
        {-4, ""},
        {-5, "clear1"},
        {-6, "idle_1"},
        {-7, ""},
        {0, "tension1_top1"},
        {5, "tension1_bottomleft1"},
        {7, "tension1_topleft1"},
        {8, ""},
        {11, "tension1_top2"},
        {14, "tension1_left2"},
        {21, "tension2_center1"},
        {23, "tension1"},
        {24, ""},
        {26, "stretch1_width1"},
        {29, "stretch1_topright1"},
        {30, "explode2_top1"},
        {33, "explode2_bottomright1"},
        {38, ""},
        {40, "explode2_top2"},
        {41, ""},
        {46, "explode2_left2"},
        {50, ""},
        {51, "explode1"},
        {52, "explode2"},
        {61, "jump1"},
        {64, "cution2"},
        {65, ""},
        {81, "hint1_top1"},
        {85, "hint1_center1"},
        {100, ""},
        {101, "create1"},
        {201, "appear"},
        {206, "shock1"},
        {209, "explode3"},
        {210, ""},
        {211, "rotate1"},
        {218, "appear2"},
        {220, "shake_idle"},
        {221, "stop1"},
        {231, "cleanertargeter1"},
        {233, "trail1"},
        {241, "fade_in1"},
        {253, "remove3"},
        {264, "loop1"},
        {265, ""},
        {266, "slice1"},
        {300, ""},
    };
    const BlockStateNames names("FX1_block1_");
    for (auto [type, label] : cases) {
        EXPECT_EQ(EBlockAnimationTypeUtil::GetLabel(type), label) << type;
        // For a type without a label this expects the bare prefix, not an empty string.
        EXPECT_EQ(names[type], std::string("FX1_block1_") + label) << type;
    }
}

TEST(EBlockAnimationType, ExplosionsHaveADirection) {
    for (int direction = EDirection::TOP; direction <= EDirection::TOP_LEFT; ++direction)
        EXPECT_EQ(EBlockAnimationTypeUtil::GetExplosionDirection(30 + direction), direction);
    // The larger explosions count from 40 with the same offsets: 46 - 40 = 6, as 36 - 30 = 6 for
    // the smaller ones.
    EXPECT_EQ(EBlockAnimationTypeUtil::GetExplosionDirection(42), EDirection::RIGHT);
    EXPECT_EQ(EBlockAnimationTypeUtil::GetExplosionDirection(46), EDirection::LEFT);
    // These are the neighbours of both ranges, the unused diagonal 41, and the explosions 51 and
    // 52, whose labels name no direction.
    for (int type : {-1, 0, 29, 38, 41, 51, 52})
        EXPECT_EQ(EBlockAnimationTypeUtil::GetExplosionDirection(type), EDirection::NONE);
}
