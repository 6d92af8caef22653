/*
 * Checks how paint spreads over the floor, by removals, by the cleaner and by buckets, and that
 * the mission counts each newly painted cell once. Most tests call the paint controller or hit a
 * bucket, then compare the list of painted cells, which comes in ascending order. Buckets also
 * depend on the number of used turns, which the tests set by hand. The last test plays a written
 * stage.
 */
#include "Board.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/paint/PaintBucketController.h"
#include "puzzle/obstacles/paint/PaintTile.h"
#include "puzzle/obstacles/paint/PaintTileController.h"
#include "stage/InGameTurnCounter.h"

namespace {

class Paint : public ObstacleStage {
protected:
    // Floor tiles share the mission's numbers with blocks, so their types are shifted by a fixed
    // amount.
    static constexpr int GOAL = MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::PAINT;

    static std::vector<int> Painted() {
        std::vector<int> cells;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (LayerManager::it().BoardLayer()->GetTypeAt(cell) == EBoardTileType::PAINT) cells.push_back(cell);
        return cells;
    }
};

TEST_F(Paint, SpreadsWithTheRemovalsThatTouchIt) {
    using enum EBlockRemovalType;
    struct Case {
        EBlockRemovalType type;
        int source;
        std::vector<int> cells;
        bool hasPaint;
        std::vector<int> painted;
    };
    // Paint lies at 49 at first. A match that touches it paints its cells and the one where its
    // special block is made. A blast carries paint outwards from where it meets it: from 47 it
    // reaches 50 and 51, but leaves 47 and 48 plain. A cross block paints just when the removal
    // says that it has paint, even if it stands on some.
    const Case cases[] = {
        {NORMAL_3, 47, {47, 48, 49}, false, {47, 48, 49}},
        {NORMAL_3, 36, {36, 37, 38}, false, {49}},
        {NORMAL_4, 50, {47, 48, 49}, false, {47, 48, 49, 50}},
        {SPECIAL_STRIPE_H, 47, {47, 48, 49, 50, 51}, false, {49, 50, 51}},
        {SPECIAL_CIRCLE, 48, {37, 38, 39, 48, 49, 50}, false, {39, 49, 50}},
        {SPECIAL_STRIPE_H, 58, {58, 59, 60, 61, 62}, true, {49, 58}},  // not on ice, bread, a crate or under a pretzel
        {CROSS_BLOCK_ATTACK, 49, {36}, true, {36, 49}},
        {CROSS_BLOCK_ATTACK, 49, {36}, false, {49}},
    };
    for (const Case& removal : cases) {
        const Board board(R"(
            colours 1 2 3 4 5
            goal paint 99
            p paint
            i ice
            b bread
            c crate
            z pretzel
            B bomb
            board
                o o o o B
                o o p o o
                o i b c z)");
        BlockRemovalInfo info(removal.type, removal.source, removal.cells);
        info.hasPaint = removal.hasPaint;
        // The second attack finds its cells painted already and must not count them again. The one
        // painted from the start isn't counted either.
        for (int twice = 0; twice < 2; ++twice) LayerManager::it().BoardLayer()->PaintController()->Attack(info);
        EXPECT_EQ(Painted(), removal.painted) << "removal " << int(removal.type);
        EXPECT_EQ(MissionManager::it().GetCollectItemCount(GOAL), int(removal.painted.size()) - 1);
    }
}

TEST_F(Paint, ReplacesAPlainTileThatHasAPicture) {
    const Board board("colours 1 2 3\ngoal paint 9\nB bomb\nboard\n  o o B");
    BoardLayer& floor = *LayerManager::it().BoardLayer();
    floor.AddBoardTileAt(48);
    const Ref<BoardTile> plain = floor.GetBoardTileAt(48);
    ASSERT_TRUE(plain);
    floor.PaintController()->Attack(48);
    EXPECT_TRUE(Cast<PaintTile>(floor.GetBoardTileAt(48)));
    // The old tile may be destroyed or just switched off, as long as it no longer shows.
    EXPECT_FALSE(plain && plain->gameObject->IsActiveSelf());
}

TEST_F(Paint, IsCarriedOnByTheCleanerThatRollsOverIt) {
    Begin(R"(
        colours 1 2 3 4 5
        goal paint 99
        cleaner 99
        C cleaner
        p paint
        board
            C o o p o o o o o)");
    Drag(PointOf(45), PointOf(46));
    ASSERT_TRUE(WaitUntil([] { return Painted().size() >= 6; }, 2));
    // The cleaner sets out from 45 and picks the paint up at 48, so 46 and 47 stay plain.
    EXPECT_EQ(Painted(), (std::vector{48, 49, 50, 51, 52, 53}));
}

constexpr const char* BUCKETS = "colours 1 2 3 4 5\nP bucket 2\nB bomb\nboard\n  o o o o B\n  o P P o o\n  o o o o o\n";

TEST_F(Paint, BucketsCloseAfterTheNextMoveOrBurst) {
    const Board board(std::string(BUCKETS) + "goal paint 99");
    PaintBucketController& buckets = MissionBlockManager::it().PaintBucketController();
    InGameTurnCounter& turns = *InGameController::Instance().TurnCounter();
    turns.SetUsedTurn(5);
    for (const int cell : {48, 49}) Hit(cell);
    Wait(1);
    EXPECT_EQ(Board::TypeAt(49), EBlockType::PAINT_BUCKET_LV_1);

    // Both buckets were opened in turn 5. A turn later the hit on 48 bursts that one, which paints
    // its own cell and three neighbours. The fourth, 49, holds the other bucket and is left out.
    turns.SetUsedTurn(6);
    Hit(48);
    EXPECT_EQ(Painted(), (std::vector{37, 47, 48, 59}));
    // The bucket that wasn't hit again closes and needs two hits once more.
    buckets.RecoverWeakBlocks();
    EXPECT_EQ(Board::TypeAt(49), EBlockType::PAINT_BUCKET_LV_2);
    EXPECT_FALSE(buckets.HasWeakBlocks());
}

TEST_F(Paint, BucketsBurstDryOnAStageWithoutIt) {
    // The stage has no paint goal, so the bucket bursts like any other block and leaves the floor
    // as it was.
    const Board board(BUCKETS);
    for (int hit = 0; hit < 2; ++hit) Hit(48);
    InGameController::Instance().TurnCounter()->SetUsedTurn(2);
    EXPECT_FALSE(MissionBlockManager::it().HasRemainStableJobs());
    Wait(0.3);
    EXPECT_FALSE(EBlockTypeUtil::IsPaintBucketBlock(Board::TypeAt(48)));
    EXPECT_TRUE(Painted().empty());
}

TEST_F(Paint, BearsRoughPlay) {
    size_t most = 0;
    everyFrame = [&] {
        // Compares with the maximum of earlier frames, so the picture is taken once, when 22 cells
        // are first reached.
        if (most < 22 && Painted().size() >= 22) Picture("paint");
        most = std::max(most, Painted().size());
    };
    PlayRoughly(Written(53), 1, 1);
    EXPECT_TRUE(seenBlocks.contains(EBlockType::PAINT_BUCKET_LV_1));
    EXPECT_GT(most, 22u);
}

}  // namespace
