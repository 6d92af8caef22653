/*
 * Feeds toffees to drones and follows them from the first piece to the delivery of their special
 * block. The drones fill one after the other by their order; a full one takes off, puts its block
 * on the cell set for it and leaves its own cell to be refilled. Until then the facility
 * controller reports itself unstable, and during the drop untouchable, so the game waits. Other
 * cases replace, lock or starve a drone, or put something on its drop cell that has to stay.
 */
#include "Board.h"
#include "engine/values/Text.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/drones/DroneObject.h"

class Drones : public ObstacleStage {
protected:
    // Both collect the toffees of the last row, which nothing refills; the one on 54 comes first.
    static constexpr std::string_view YARD = R"(
turns 20
colours 1 2 3 4 5
goal apple 9
A  drone
    collects toffee 3
    drops row
    indice 98
    order 1
B  drone
    collects toffee 2
    drops bomb
    indice 96
    order 0
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    A o o o o o o o o o B
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    6 . 6 . 6 . 6 . 7 . 7)";

    static Ref<DroneObject> DroneAt(int cell) { return Cast<DroneObject>(Board::At(cell)); }
};

TEST_F(Drones, FillInTheirOrderAndDeliver) {
    Begin(YARD);
    const Ref<DroneObject> first = DroneAt(54), second = DroneAt(44);
    // Two of the four go to the drone on 54, which is then full. The other two go to the one on
    // 44, which needs three.
    for (const int toffee : {88, 90, 92, 94}) Hit(toffee);
    Wait(0.7);
    Picture("drone_collects");
    EXPECT_TRUE(first->IsFull());
    // The count runs ahead of the display, since the pieces are still flying.
    EXPECT_FALSE(first->IsFullUI());
    EXPECT_FALSE(second->IsFull());
    EXPECT_FALSE(InGameController::Instance().Facility()->CheckStable());

    Wait(1.8);
    Picture("drone_takes_off");
    ASSERT_TRUE(WaitUntil([&] { return first->Status() == EDroneStatus::PUT_ITEM; }));
    EXPECT_FALSE(InGameController::Instance().Facility()->CheckTouchable());
    Wait(0.45);
    Picture("drone_drops");
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::TypeAt(96), EBlockType::SPECIAL_MATCH_LT);
    EXPECT_TRUE(EBlockTypeUtil::IsNormalBlock(Board::TypeAt(54))) << "its cell is refilled";
    EXPECT_EQ(DroneAt(44), second);
    EXPECT_EQ(Board::TypeAt(98), EBlockType::NORMAL_7);
}

TEST_F(Drones, SpareWhatHasToStayOnTheirDropCell) {
    for (const int type : {int(EBlockType::HONEY_LV_1), int(EBlockType::DRONE_1), int(EBlockType::CUP_CAKE_LV_1)}) {
        SCOPED_TRACE(type);
        StageData stage = Board::Read(YARD);
        stage.SetBlockDataAt(96, type);
        const Board board(stage);
        // A drone that has no record logs an error, and there is none for 96.
        if (type == EBlockType::DRONE_1) ExpectLog(ELog::ERROR, "The drone at 96");
        for (const int toffee : {88, 90}) Hit(toffee);
        ASSERT_TRUE(WaitUntil([] { return !DroneAt(54); }, 5));
        ASSERT_TRUE(WaitUntil(IsAtRest, 10));
        EXPECT_EQ(Board::TypeAt(96), type);
        // The bomb is not lost: it lands on another cell.
        EXPECT_EQ(LayerManager::it().BlockLayer()->GetBlockCountByType(EBlockType::SPECIAL_MATCH_LT, false), 1);
    }
}

TEST_F(Drones, LeaveTheBoardWhole) {
    const Board board(Board::Read(YARD));
    const Ref<DroneObject> drone = DroneAt(54);
    drone->TakeOff();
    Wait(0.5);
    EXPECT_FALSE(InGameController::Instance().Facility()->CheckStable());
    // Replaces the drone after its take-off. The controller has to let go of it at once, or the
    // board would go on waiting for it.
    Board::Put(54, EBlockType::NORMAL_1);
    EXPECT_TRUE(InGameController::Instance().Facility()->CheckStable());
    for (const int toffee : {88, 90}) Hit(toffee);
    Wait(6);
    EXPECT_EQ(BlockStableJudgeManager::it().CheckStable(true), EBlockStableJudgeResult::STABLE);
    EXPECT_EQ(Board::TypeAt(96), EBlockType::NORMAL_7) << "it delivers nothing any more";
}

TEST_F(Drones, BringAlongAllThatTheyMayDrop) {
    const StageData stage = Board::Read(YARD);
    StageData choice = stage;
    DroneData drone = *stage.facilityData.GetDroneBlockDataAt(44);
    drone.dropBlockTypes = {EBlockType::SPECIAL_MATCH_4_H, EBlockType::JELLY_LV_1};
    choice.facilityData.SetDroneBlockData(drone);
    EXPECT_FALSE(stage.HasBlockByType(EBlockType::JELLY_LV_1));
    // A type counts as part of the stage as soon as a drone may drop it, though no cell holds it.
    EXPECT_TRUE(choice.HasBlockByType(EBlockType::JELLY_LV_1));
}

TEST_F(Drones, WithoutAUsableRecordOnlyStand) {
    for (const bool hasRecord : {false, true}) {
        StageData stage = Board::Read(YARD);
        DroneData greedless = *stage.facilityData.GetDroneBlockDataAt(44);
        greedless.blockCount = 0;
        for (const int cell : {44, 54}) stage.facilityData.RemoveDataAt(cell);
        // In the second round 44 has a record that asks for no blocks, and 54 has none. Both have
        // to be treated as unusable.
        if (hasRecord) stage.facilityData.SetDroneBlockData(greedless);
        const Board board(stage);
        ExpectLog(ELog::ERROR, "The drone at 44");
        ExpectLog(ELog::ERROR, "The drone at 54");
        Hit(88);
        Wait(3);
        EXPECT_EQ(BlockStableJudgeManager::it().CheckStable(true), EBlockStableJudgeResult::STABLE);
        EXPECT_EQ(DroneAt(44)->Status(), EDroneStatus::NORMAL);
    }
}

TEST_F(Drones, BearRoughPlay) {
    bool hasDelivered = false;
    // Touches are refused while a drone puts down its block, so such a frame is taken as the sign
    // of a delivery.
    everyFrame = [&] { hasDelivered |= !InGameController::Instance().Facility()->CheckTouchable(); };
    PlayRoughly(Written(47));
    EXPECT_TRUE(hasDelivered);
}

// Else the board would be shuffled, or the stage lost, before the drone has brought what saves it.
TEST_F(Drones, KeepTheBoardWaitingUntilTheyHaveDelivered) {
    const Board board(Board::Read(YARD));
    Board::Put(96, EBlockType::NOT_DEFINED);
    const Ref<DroneObject> drone = DroneAt(54);
    for (const int toffee : {88, 90}) Hit(toffee);
    ASSERT_TRUE(WaitUntil([&] { return drone->Status() == EDroneStatus::PUT_ITEM; }, 5));
    // The board must not count as resting between the drop and the arrival, otherwise 96 would
    // still be empty at the next check.
    ASSERT_TRUE(WaitUntil(IsAtRest, 10));
    EXPECT_EQ(Board::TypeAt(96), EBlockType::SPECIAL_MATCH_LT);
}

// Both blasts aim at the pretzel. The first breaks it before the second arrives.
TEST_F(Drones, StayWhenTheirPretzelGoes) {
    Begin(Text::Replace(YARD, "B  drone", "B  drone pretzel"));
    const Ref<DroneObject> locked = DroneAt(54);
    // 10 is the top of the drone's column and 50 lies in its row, so the two lines cross on 54.
    Throw(EBlockType::SPECIAL_MATCH_4_V, 10);
    Throw(EBlockType::SPECIAL_MATCH_4_H, 50);
    EXPECT_TRUE(ComesToRest());
    EXPECT_FALSE(LayerManager::it().ObstacleLayer()->HasPretzelAt(54));
    EXPECT_EQ(DroneAt(54), locked);
}
