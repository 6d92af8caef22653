#include "Board.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/boxes/IceBox.h"

namespace {

using namespace EBlockType;

class Boxes : public ObstacleStage {
protected:
    // B stands in cell 49. The bomb is a move, so the stage goes on.
    static StageData Row(const std::string& box, const std::string& row = "1 2 3 B 1 2 s") {
        return Board::Row("s bomb\nB " + box + "\n", row);
    }
};

TEST_F(Boxes, LoseALevelWithEachHitAndLeaveTheirCellToWhatTheyHold) {
    struct Case {
        const char* box;
        int released;
    };
    for (const Case& c : {Case{"box 3\n  types gem", NORMAL_5},
                          {"box 3\n  types 332", JELLY_LV_2},
                          {"book 2 box 3\n  types 567\n  count 1\n  direction left", BOOK_LV_2},
                          {"box 3", -1},
                          {"block 543", -1},
                          {"icebox 3\n  types cross", SPECIAL_CROSS},
                          {"icebox 3", -1},
                          {"block 583", -1}}) {
        SCOPED_TRACE(c.box);
        const Board board(Row(c.box));
        const Ref<Block> box = Board::At(49);
        const int fullType = box->Type();
        Hit(49);
        Frames(5);
        Hit(49);
        Wait(1.2);
        EXPECT_EQ(Board::TypeAt(49), fullType - 2);

        Hit(49);
        Wait(1.6);
        EXPECT_EQ(Board::TypeAt(49), c.released);
        EXPECT_EQ(box->Index(), -1);
        EXPECT_TRUE(IsAtRest());
    }
}

TEST_F(Boxes, ThatSinkTakeTheirGoalsAlongButForColoursWhichFallAnew) {
    for (const auto& [box, collected] :
         {std::pair{"box\n  types pigeon", 1}, {"icebox\n  types pigeon", 1}, {"box\n  types gem", 0}}) {
        const Board board(
            Board::Row("goal pigeon 9\ngoal gem 9\ns bomb\nB " + std::string(box) + "\n", "1 2 3 B 1 2 s"));
        LayerManager::it().BlockLayer()->Sink(49);
        Wait(1);
        EXPECT_EQ(MissionManager::it().GetCollectItemCount(PIGEON_NORMAL), collected) << box;
        EXPECT_EQ(MissionManager::it().GetCollectItemCount(NORMAL_5), 0) << box;
    }
}

TEST_F(Boxes, ReleaseAColourIntoAMatchAtOnce) {
    for (const auto& [box, seconds] : {std::pair{"box\n  types 3", 1.05}, {"icebox\n  types 3", 0.0}}) {
        const Board board(Row(box, "1 2 3 B 3 2 s"));
        Hit(49);
        Wait(seconds);
        EXPECT_TRUE(Board::At(48)->IsRemoving() && Board::At(50)->IsRemoving()) << box;
    }
}

TEST_F(Boxes, OfIceKeepTheirBlockAndRecordThroughFallsAndWarps) {
    const Board board(Board::WithoutPlants(R"(
        colours 1 2 3
        s bomb
        B icebox 2
            types 0
        warp A a
        board
            B . a
            A . o
            . . s)"));
    const auto box = Cast<IceBox>(Board::At(37));
    const int colour = box->ChildBlockType();
    ASSERT_TRUE(colour >= 1 && colour <= 3);

    Board::Put(39, -1);
    Board::Put(48, -1);
    Board::Put(50, -1);
    Hit(37);
    Wait(2);
    const auto arrived = Cast<IceBox>(Board::At(50));
    ASSERT_TRUE(arrived);
    EXPECT_EQ(arrived->Type(), ICE_BOX_LV_1);
    EXPECT_EQ(arrived->ChildBlockType(), colour);
    const MissionObjectData& records = StageDataManager::it().stageData.missionObjectData;
    EXPECT_TRUE(records.GetIceBoxDataById(arrived->Id()));

    Hit(50);
    Wait(1.5);
    EXPECT_EQ(Board::TypeAt(50), colour);
    EXPECT_FALSE(records.GetIceBoxDataById(arrived->Id()));
}

TEST_F(Boxes, OfIceAreFilledAgainByARestart) {
    ASSERT_NO_FATAL_FAILURE(Begin(Written(41)));
    const auto countFilled = [] {
        return std::ranges::count_if(GameObject::FindComponents<IceBox>(),
                                     [](const auto& box) { return box->Index() >= 0 && box->ChildBlockType() > 0; });
    };
    const auto filled = countFilled();
    ASSERT_GT(filled, 0);
    Throw(SPECIAL_MATCH_LT);
    Frames(20);
    ASSERT_NO_FATAL_FAILURE(Restart());
    EXPECT_EQ(countFilled(), filled);
}

TEST_F(Boxes, BearRoughPlay) {
    for (const int stage : {37, 41}) PlayRoughly(Written(stage));
    for (const int first : {DELIVERY_BOX_LV_1, ICE_BOX_LV_1})
        for (int type = first; type < first + 3; ++type) EXPECT_TRUE(seenBlocks.contains(type)) << type;
}

}  // namespace
