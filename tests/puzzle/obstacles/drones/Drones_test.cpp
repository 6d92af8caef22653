#include "Board.h"
#include "puzzle/obstacles/InGameFacilityController.h"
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
    for (const int toffee : {88, 90, 92, 94}) Hit(toffee);
    Wait(0.7);
    Picture("drone_collects");
    EXPECT_TRUE(first->IsFull());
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

TEST_F(Drones, WithoutAUsableRecordOnlyStand) {
    for (const bool hasRecord : {false, true}) {
        StageData stage = *StageText::Read(YARD);
        DroneData greedless = *stage.facilityData.GetDroneBlockDataAt(44);
        greedless.blockCount = 0;
        for (const int cell : {44, 54}) stage.facilityData.RemoveDataAt(cell);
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
    everyFrame = [&] { hasDelivered |= !InGameController::Instance().Facility()->CheckTouchable(); };
    PlayRoughly(Written(47));
    EXPECT_TRUE(hasDelivered);
}
