/*
 * Plays the motions of a block on a board of three by three and compares the way of its picture,
 * frame by frame, with the expected one. The fixture opens a window, builds the board and ties the
 * animator under test to the block in the middle. A test then starts a motion, lets frames pass
 * and looks at position, turn or scale on the way and at rest. The motions of a test share that
 * one picture, so one has to come to rest before the next is measured.
 */
#include "puzzle/blocks/BlockAnimator.h"

#include <optional>
#include <tuple>

#include "Board.h"
#include "Headless.h"
#include "engine/Time.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "puzzle/blocks/BlockCommonAnimator.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"

namespace {

class BlockAnimatorTest : public Headless {
protected:
    BlockAnimatorTest() {
        OpenWindow();
        board.emplace("colours 1 2\nboard\n    1 2 1\n    2 1 2\n    1 2 1\n");
        block = Board::At(Coordinate::GetCenterIndex());
        picture = block->GetMainRenderer()->transform;
        motions.Init(*block);
    }

    // The places that the picture passes, until it rests.
    std::vector<Vector2> Watch(double seconds) {
        std::vector<Vector2> places;
        // The length is cut down to whole frames. The first place is taken after a frame has
        // passed, so the start itself is not in the list.
        for (int i = 0; i < int(seconds / FRAME); ++i) {
            Frames(1);
            places.push_back(picture->LocalPosition());
        }
        return places;
    }
    template <class Value> static std::pair<float, float> RangeOf(const std::vector<Vector2>& places, Value value) {
        // Both ends start at 0, the place of rest, so places that run from 1 to 5 give 0 and 5,
        // and an empty list gives 0 and 0.
        float least = 0, most = 0;
        for (Vector2 place : places) least = std::min(least, value(place)), most = std::max(most, value(place));
        return {least, most};
    }

    // Optional, because a plain member would be built before the constructor's body has opened the
    // window.
    std::optional<Board> board;
    Ref<Block> block;
    Ref<Transform> picture;
    BlockCommonAnimator motions;
};

TEST_F(BlockAnimatorTest, EachStateBeginsWithTheLookOfTheTemplate) {
    const Ref<BlockAnimator> animator = block->BlockAnimator();
    Transform& light = *picture->Child(0);
    Transform& slice = *block->transform->Find("sliceRenderer1");
    EXPECT_FALSE(slice.gameObject->IsActive());
    light.gameObject->SetActive(false);  // as a state may leave them
    slice.gameObject->SetActive(true);
    picture->SetLocalPosition({7, 7});

    animator->Animate("FX1_block1_jump1");
    EXPECT_TRUE(light.gameObject->IsActive());
    EXPECT_FALSE(slice.gameObject->IsActive());  // or a block that a blender has cut would come back in halves
    EXPECT_EQ(picture->LocalPosition(), Vector3());

    animator->Renderer()->color = {1, 0, 0, 0.5f};
    animator->Renderer()->SetSortingLayer("Effect");
    animator->Clear();
    EXPECT_EQ(animator->Renderer()->color, Color());
    EXPECT_EQ(animator->Renderer()->GetSortingLayer(), "Default");
    EXPECT_FALSE(animator->Animator()->IsPlaying());
}

TEST_F(BlockAnimatorTest, ARefusedSwapNudgesTheBlockThatWay) {
    const struct {
        int direction;
        Vector2 way;
    } cases[] = {{EDirection::TOP, {0, 1}},
                 {EDirection::RIGHT, {1, 0}},
                 {EDirection::BOTTOM, {0, -1}},
                 {EDirection::LEFT, {-1, 0}}};
    for (auto [direction, way] : cases) {
        motions.DisplayNotSwappableAnimation(direction);
        const auto places = Watch(0.6);
        // The place is projected on the direction, so the same numbers hold for all four: going
        // left, (-5, 0) times (-1, 0) gives 5. The picture goes about 5 that way and about 1 to
        // the other side.
        const auto [back, there] = RangeOf(places, [&](Vector2 place) { return place.x * way.x + place.y * way.y; });
        EXPECT_NEAR(there, 5, 0.3) << direction;
        EXPECT_NEAR(back, -1, 0.1) << direction;
        // The components are crossed here, which measures the way sideways. The range includes 0,
        // so equal ends mean that the picture never left its line.
        const auto [left, right] = RangeOf(places, [&](Vector2 place) { return place.x * way.y + place.y * way.x; });
        EXPECT_EQ(left, right);
        EXPECT_EQ(places.back(), Vector2());
    }

    motions.DisplayNotSwappableAnimation(EDirection::TOP_LEFT);
    for (Vector2 place : Watch(0.6)) EXPECT_EQ(place, Vector2());
    block->SetRemoving(true);
    motions.DisplayNotSwappableAnimation(EDirection::TOP);
    for (Vector2 place : Watch(0.6)) EXPECT_EQ(place, Vector2());
}

TEST_F(BlockAnimatorTest, ALandedBlockBouncesAndASlidSwings) {
    motions.DisplayCutionAnimation(EDirection::BOTTOM);
    auto [low, high] = RangeOf(Watch(0.85), [](Vector2 place) { return place.y; });
    EXPECT_NEAR(low, -6, 0.3);
    EXPECT_NEAR(high, 2, 0.2);
    EXPECT_EQ(picture->LocalPosition(), Vector3());
    EXPECT_EQ(picture->LocalScale(), Vector3(1, 1, 1));

    motions.DisplayCutionAnimation(EDirection::BOTTOM_RIGHT);
    const auto [left, right] = RangeOf(Watch(0.85), [](Vector2 place) { return place.x; });
    // A point 28 away from the pivot of a turn by 6 degrees moves 28 * 0.1045, about 2.93, to the
    // side.
    EXPECT_NEAR(right, 28 * std::sin(ToRadians(6)), 0.2);
    EXPECT_LT(left, 0);
    EXPECT_EQ(picture->LocalRotation(), 0);

    block->BlockAnimator()->CutionAnimation();
    std::tie(low, high) = RangeOf(Watch(0.85), [](Vector2 place) { return place.y; });
    EXPECT_NEAR(low, -5, 0.3);
    EXPECT_NEAR(high, 2, 0.2);

    // A motion asked for while the picture is hidden is dropped and does not catch up once it
    // shows again. The call after that proves that the next one plays.
    block->GetMainRenderer()->SetVisible(false);
    motions.DisplayCutionAnimation(EDirection::BOTTOM);
    block->GetMainRenderer()->SetVisible(true);
    for (Vector2 place : Watch(0.3)) EXPECT_EQ(place, Vector2());
    motions.DisplayCutionAnimation(EDirection::BOTTOM);
    Frames(5);
    EXPECT_LT(picture->LocalPosition().y, -1);
}

TEST_F(BlockAnimatorTest, PunchesAndShakesEndWhereTheyShould) {
    motions.DisplayPunchScaleAnimation(0, 1);
    Frames(3);
    EXPECT_LT(picture->LocalScale().x, 0.5f);
    Frames(14);
    EXPECT_GT(picture->LocalScale().x, 1.1f);
    Wait(1);
    EXPECT_EQ(picture->LocalScale(), Vector3(1, 1, 1));

    motions.DisplayShakeAnimation();
    // The shake keeps the Animator off while it turns the picture and has to switch it on again at
    // its end.
    EXPECT_FALSE(block->BlockAnimator()->Animator()->IsEnabled());
    Frames(21);
    // Angles are read from 0 to 360, so a turn of -11.7 degrees shows as 348.3.
    EXPECT_NEAR(picture->LocalRotation(), 360 - 11.7f, 1);
    Wait(1);
    EXPECT_EQ(picture->LocalRotation(), 0);
    EXPECT_TRUE(block->BlockAnimator()->Animator()->IsEnabled());
}

TEST_F(BlockAnimatorTest, PicturesFollowTheType) {
    const Ref<SpriteRenderer> renderer = block->GetMainRenderer();
    for (auto [type, name] : {std::pair(0, "block_random"), {3, "blocks_3"}, {108, "blocks_108"}}) {
        // Hidden before each round, so that the painter has to show it again.
        renderer->SetVisible(false);
        BlockPainter::SetRenderer(renderer, type);
        ASSERT_TRUE(renderer->sprite);
        EXPECT_EQ(renderer->sprite->name, name);
        EXPECT_TRUE(renderer->IsVisible());
    }
    BlockPainter::SetRenderer(renderer, 998);
    EXPECT_FALSE(renderer->sprite);
    ExpectLog(ELog::ERROR, "(blocks_998) sprite name not exist");
    BlockPainter::SetRenderer(nullptr, 1);
}

}  // namespace
