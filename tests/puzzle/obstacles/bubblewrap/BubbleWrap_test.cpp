#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"

#include "Board.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/values/Text.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

class BubbleWraps : public ObstacleStage {
protected:
    static constexpr int MIDDLE = 49, TOP = 38, RIGHT = 50, BOTTOM = 60, LEFT = 48;
    static constexpr const char* CROSS = R"(
        colours 1 2 3 4 5
        w wrap
        board
            o w o
            w w w
            o w o)";

    static ObstacleLayer& Obstacles() { return *LayerManager::it().ObstacleLayer(); }
    static bool IsBusy() {
        return BlockStableJudgeManager::it().CheckStable(true) == EBlockStableJudgeResult::HAS_ATTACKING_BUBBLE_WRAP;
    }

    static std::set<int> Popped() {
        std::set<int> cells;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (Obstacles().HasBubbleWrapGotAttackedAt(cell)) cells.insert(cell);
        return cells;
    }

    // Upper left, upper right, lower left, lower right: picture, degrees, and "m" for a mirrored one.
    static std::string FoilAt(int cell) {
        std::string text;
        for (const char* name : {"FoilLT", "FoilRT", "FoilLB", "FoilRB"}) {
            const Transform& foil = *Obstacles().GetBubbleWrapAt(cell)->transform->Find(name);
            text += Text::Format("{0} {1}{2}, ", foil.GetComponent<SpriteRenderer>()->sprite->name.substr(12),
                                 int(foil.LocalRotation()), foil.LocalScale().x < 0 ? "m" : "");
        }
        return text;
    }
};

TEST_F(BubbleWraps, EachHitPopsTheNearestWholeOneAndTheLastFreesAll) {
    const Board board(CROSS);
    const Ref<Block> block = Board::At(MIDDLE);
    std::set<int> expected;
    for (const int next : {MIDDLE, TOP, RIGHT, BOTTOM, LEFT}) {
        Wait(1);
        EXPECT_FALSE(IsBusy());
        EXPECT_TRUE(Obstacles().HasLockingBlockObstacleAt(MIDDLE));
        Hit(MIDDLE);
        EXPECT_TRUE(IsBusy());
        Wait(0.2);
        expected.insert(next);
        EXPECT_EQ(Popped(), expected);
    }
    Wait(0.7);
    EXPECT_FALSE(Obstacles().HasLockingBlockObstacleAt(MIDDLE));
    EXPECT_EQ(Board::At(MIDDLE), block);
    EXPECT_TRUE(IsBusy());
    Wait(0.75);
    EXPECT_FALSE(IsBusy());
}

TEST_F(BubbleWraps, HitsOfOneFramePopOneEachAndThoseTooManyAreForgotten) {
    const Board board(CROSS);
    Hit(LEFT);
    Hit(LEFT);
    Wait(1);
    EXPECT_EQ(Popped(), (std::set{LEFT, MIDDLE}));

    for (int hit = 0; hit < 7; ++hit) Hit(LEFT);
    EXPECT_TRUE(WaitUntil([] { return !IsBusy(); }, 3));
    EXPECT_FALSE(Obstacles().HasBubbleWrapAt(LEFT));
}

TEST_F(BubbleWraps, WavesStayInTheirSheet) {
    const Board board("colours 1 2 3 4\na 1 wrap\nb 2 wrap\nboard\n    a b b");
    for (int hit = 0; hit < 3; ++hit) Hit(LEFT);
    Wait(2);
    EXPECT_FALSE(Obstacles().HasBubbleWrapAt(LEFT) || IsBusy());
    EXPECT_TRUE(Popped().empty());
}

// Without anybody asking for a judgement of the board.
TEST_F(BubbleWraps, FreedBlocksMatchOrFallAndFreedCellsAreFilled) {
    const Board board(Board::WithoutPlants(R"(
        colours 1 2 3 4 5
        a 1 wrap 1
        b 2 wrap 1
        c 3 wrap 1
        board
            . . . . . . 4
            a a a b c b c
            . . . . 5 . .)"));
    for (const int cell : {46, 47, 48}) Board::Put(cell, EBlockType::NORMAL_1);
    Board::Put(61, EBlockType::NOT_DEFINED);
    Board::Put(52, EBlockType::NOT_DEFINED);
    for (int cell = 46; cell <= 52; ++cell) Obstacles().AttackBubbleWrapAt(cell);

    Wait(1.1);
    EXPECT_TRUE(Board::At(47)->IsStable());
    Wait(0.2);
    EXPECT_TRUE(Board::At(47)->IsRemoving());
    Wait(1);
    EXPECT_EQ(Board::TypeAt(61), 3);
    EXPECT_EQ(Board::TypeAt(52), 4);
}

TEST_F(BubbleWraps, FoilJoinsIntoOneOutline) {
    const Board board(R"(
        colours 1 2 3 4 5
        w wrap
        x wrap
        board
            w w o o x o o o o o w
            w w w x x x o o o o o
            o o o o x o o o o o o)");
    EXPECT_EQ(FoilAt(43), "in_curve 0, in_curve 270, in_curve 90, in_curve 180, ");
    EXPECT_EQ(FoilAt(44), "strait 0, full 0, in_curve 90, strait 90, ");
    EXPECT_EQ(FoilAt(34), "strait 270, in_curve 270, full 0, strait 0m, ");
    EXPECT_EQ(FoilAt(48), "out_curve 90, out_curve 0, out_curve 180, out_curve 270, ");

    Hit(44);
    Wait(0.5);
    EXPECT_EQ(FoilAt(44), "strait_removed 0, full_removed 0, in_curve_removed 90, strait_removed 90, ");
}

TEST_F(BubbleWraps, BearRoughPlay) {
    std::set<std::string> states;
    everyFrame = [&] {
        for (const auto& wrap : Obstacles().gameObject->GetComponentsInChildren<BubbleWrap>())
            states.insert(wrap->GetComponent<Animator>()->StateName());
    };
    PlayRoughly(Written(17));
    EXPECT_EQ(states.size(), 4u);
}

}  // namespace
