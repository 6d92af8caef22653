/*
 * Checks the records that make up a stage by calling them directly, without a file or a board.
 * Most tests build their own records, change them and read them back; only the rain goes through
 * the shared StageDataManager. The cases dwell on what happens to repeated, missing and removed
 * entries. A lookup that finds nothing answers with -1, NOT_DEFINED or a null pointer, and some of
 * them log an error as well.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/Log.h"
#include "engine/values/FieldsJson.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/stage/StageDataManager.h"

namespace {

using namespace EBlockType;
using Cells = std::vector<int>;

TEST(StageRecords, GoalsAndTheirCounts) {
    constexpr int CRATES = WOOD_LV_1;
    MissionData goals;
    goals.SetCollectItem(CRATES, 5);
    goals.SetCollectItem(BABY_BLOCK_TOBBLE, 2);
    // Setting a goal again replaces its count and keeps its place in the list; a count of 0
    // further down takes the goal out.
    goals.SetCollectItem(CRATES, 7);
    EXPECT_EQ(goals.MissionTypes(), (Cells{CRATES, BABY_BLOCK_TOBBLE}));
    EXPECT_EQ(goals.GetCount(CRATES), 7);
    // The goal was set for TOBBLE, but any of the baby blocks counts towards it.
    EXPECT_TRUE(goals.IsMissionType(BABY_BLOCK_PIBBO));
    goals.SetCollectItem(CRATES, 0);
    EXPECT_EQ(goals.MissionTypes(), (Cells{BABY_BLOCK_TOBBLE}));
    Log::Recorder log;
    EXPECT_EQ(goals.GetCount(CRATES), -1);
    EXPECT_TRUE(log.Has(ELog::ERROR, "mission type error"));

    // A negative limit adds no entry where there is none, but it is stored over an existing one.
    // Only 0 removes the entry.
    goals.SetMaxBlockCount(BABY_BLOCK_TOBBLE, -3);
    EXPECT_TRUE(goals.MaxBlockCount().IsEmpty());
    goals.SetMaxBlockCount(BABY_BLOCK_TOBBLE, 4);
    goals.SetMaxBlockCount(BABY_BLOCK_TOBBLE, -3);
    EXPECT_EQ(goals.GetMaxBlockCount(BABY_BLOCK_TOBBLE), -3);
    goals.SetMaxBlockCount(BABY_BLOCK_TOBBLE, 0);
    EXPECT_TRUE(goals.MaxBlockCount().IsEmpty());
}

TEST(StageRecords, RatiosOfNewBlocks) {
    struct {
        int types;
        std::string each, last;
    } cases[] = {{1, "1", "1"}, {3, "0.33", "0.34"}, {6, "0.16", "0.2"}, {7, "0.14", "0.16"}, {9, "0.11", "0.11"}};
    // Each share is 1 divided by the number of types, cut to two digits, and the last type takes
    // the rest. Six types give 0.16 five times, which is 0.8, and leave 0.2. The sum needn't be
    // exactly 1: nine times 0.11 makes 0.99.
    for (const auto& [types, each, last] : cases) {
        BlockPlantData plant;
        for (int type = 1; type <= types; ++type) plant.AddBlockType(type);
        plant.ActiveRatio();
        const Json ratio = ToJson(plant)["ratio"];
        ASSERT_EQ(ratio.Count(), types);
        for (int i = 0; i < types; ++i) EXPECT_EQ(ratio[i].AsText(), i + 1 < types ? each : last) << types << " types";
    }

    BlockPlantData plant;
    plant.AddBlockType(4, 0.5f);
    plant.AddBlockType(5);
    plant.RemoveBlockTypeAt(1);
    // The second removal points beyond the end of the list and changes nothing. Type 5, added
    // without a ratio, has left no trace in the ratios either.
    plant.RemoveBlockTypeAt(1);
    plant.SetRatioTurn(20);
    EXPECT_EQ(ToJson(plant).WriteCompact(),
              R"({"index":0,"gravity":0,"list":[4],"ratio":[0.5],"turnBasedRatio":[20,-1]})");
}

TEST(StageRecords, ObstaclesOfACell) {
    ObstacleData obstacles;
    obstacles.AddObstacle(5, EObstacleType::PRETZEL_LV_1);
    // The tunnel edge doesn't hide the pretzel in the same cell, and a single removal leaves the
    // cell without an obstacle.
    obstacles.AddObstacle(5, EObstacleType::TRAM_TUNNEL_EDGE_HORIZON);
    EXPECT_EQ(obstacles.GetObstacleTypeAt(5), EObstacleType::PRETZEL_LV_1);
    obstacles.RemoveObstacle(5);
    EXPECT_EQ(obstacles.GetObstacleTypeAt(5), EObstacleType::NOT_DEFINED);

    obstacles.AddStickData({11, 12, EObstacleType::DEFAULT_STICK});
    // A stick lies between two cells, so it is found and removed with its ends in either order.
    EXPECT_TRUE(obstacles.HasStickDataAt(12, 11));
    obstacles.RemoveStickData(12, 11);
    EXPECT_FALSE(obstacles.HasStickData());

    // A sheet without its middle falls apart; one without its end stays whole.
    const auto sheetsWithout = [](int cell) {
        ObstacleData wraps;
        wraps.AddBubbleWrapData(BubbleWrapData{{1, 2, 3}});
        wraps.AddBubbleWrapData(12);
        // Cell 3 already lies under the first sheet, so this adds nothing.
        wraps.AddBubbleWrapData(3);
        wraps.RemoveBubbleWrapData(cell);
        std::vector<Cells> sheets;
        for (const BubbleWrapData& sheet : wraps.BubbleWrapDatas()) sheets.push_back(sheet.groupIndice);
        return sheets;
    };
    // What is left of a broken sheet goes to the end of the list, behind 12, even if it stays in
    // one piece as in the next case.
    EXPECT_EQ(sheetsWithout(2), (std::vector<Cells>{{12}, {1}, {3}}));
    EXPECT_EQ(sheetsWithout(3), (std::vector<Cells>{{12}, {1, 2}}));
    EXPECT_EQ(sheetsWithout(12), (std::vector<Cells>{{1, 2, 3}}));
}

TEST(StageRecords, DronesAndReceivers) {
    FacilityData facilities;
    // Cell 1 comes twice and its drone is replaced, which leaves two drones.
    for (const int cell : {1, 2, 1}) {
        DroneData drone(cell);
        drone.blockType = NORMAL_3;
        drone.dropBlockType = SPECIAL_RAINBOW;
        facilities.SetDroneBlockData(drone);
    }
    facilities.AddRCReceiverData({2, EDirection4::LEFT});
    // Despite its name this gives a number, here both drones.
    EXPECT_EQ(facilities.HasDroneDataByInputType(NORMAL_3), 2);
    EXPECT_TRUE(facilities.HasDroneDataByOutputType(SPECIAL_RAINBOW));
    EXPECT_EQ(facilities.GetDirectionRCReceiver(2), EDirection4::LEFT);
    // Clears the cell of everything, its drone as well as its receiver.
    facilities.RemoveDataAt(2);
    EXPECT_EQ(facilities.DroneDatas().size(), 1u);
    Log::Recorder log;
    EXPECT_EQ(facilities.GetDirectionRCReceiver(2), -1);
    EXPECT_TRUE(log.Has(ELog::ERROR, "Not defined rc-receiver data at 2"));
}

TEST(StageRecords, HiddenObjectsThatFindAPlace) {
    HiddenObjData hidden;
    hidden.AddAutoObjectSize(1, 4, 2, 2);
    // A comma at the end is accepted, and an empty text leaves the list as it is. A part that
    // isn't a number, as in "3,x" below, empties the whole list.
    hidden.AddIndiceUnableToPut(1, "3,4,5,");
    hidden.AddIndiceUnableToPut(1, "");
    EXPECT_EQ(hidden.Find(1)->unableToPut, (Cells{3, 4, 5}));
    // A size and blocked cells aren't enough; only a count above zero makes objects to be placed.
    EXPECT_FALSE(hidden.HasAutoData());
    hidden.Of(1).count = 2;
    EXPECT_TRUE(hidden.HasAutoData());
    hidden.AddIndiceUnableToPut(1, "3,x");
    EXPECT_TRUE(hidden.Find(1)->unableToPut.empty());
}

TEST(StageRecords, TheStageKnowsWhichBlocksItNeeds) {
    StageData stage;
    // A new stage has no cells yet, so even cell 0 is undefined until the default board is set.
    EXPECT_EQ(stage.GetBlockDataAt(0), NOT_DEFINED);
    stage.SetDefaultBoard();
    EXPECT_FALSE(stage.HasBlockByType(JELLY_LV_1));
    // Works on a copy, so each change has to bring in the jelly by itself: as a block in a cell,
    // from a plant, in an ice box, as a limit or dropped by a drone.
    const auto needs = [&stage](auto change) {
        StageData changed = stage;
        change(changed);
        return changed.HasJellyBlock();
    };
    EXPECT_TRUE(needs([](StageData& it) { it.SetBlockDataAt(98, JELLY_LV_2); }));
    // The default board has cells 0 to 98, so a block at 99 is ignored.
    EXPECT_FALSE(needs([](StageData& it) { it.SetBlockDataAt(99, JELLY_LV_2); }));
    EXPECT_TRUE(
        needs([](StageData& it) { it.AddBlockPlantData({.index = 1000, .gravity = 4, .list = {JELLY_LV_1}}); }));
    EXPECT_TRUE(needs([](StageData& it) { it.missionObjectData.iceBoxDatas.push_back({5, {NORMAL_1, JELLY_LV_1}}); }));
    EXPECT_TRUE(needs([](StageData& it) { it.missionData.SetMaxBlockCount(JELLY_LV_1, 2); }));
    EXPECT_TRUE(needs([](StageData& it) {
        DroneData drone(3);
        drone.dropBlockType = JELLY_LV_1;
        it.facilityData.SetDroneBlockData(drone);
    }));

    stage.SetBlockDataAt(3, BLENDER_2);
    stage.SetBlockDataAt(4, RC_RECEIVER_7);
    // BLENDER_2 goes with NORMAL_3, so the number at its end is not that of the colour.
    EXPECT_TRUE(stage.HasBlenderBlockbyType(NORMAL_3));
    EXPECT_FALSE(stage.HasBlenderBlockbyType(NORMAL_1));
    EXPECT_EQ(stage.GetRCReceiverCount(), 1);
    EXPECT_TRUE(stage.HasRCReceiverBlockAt(4));
}

TEST(StageRecords, ColoursThatDoNotComeIn) {
    StageData stage;
    for (const int type : {1, 2, 3, 4, 5}) stage.AddPossibleBlockType(type);
    std::set<int> drawn;
    // With 1 to 5 in use, 6 and 7 are left to draw. After 6 has been added only 7 remains, so 6
    // has to turn up within these first fifty draws.
    for (int i = 0; i < 50; ++i) drawn.insert(stage.GetImpossibleBlockTypeByRandom());
    stage.AddPossibleBlockType(6);
    for (int i = 0; i < 50; ++i) drawn.insert(stage.GetImpossibleBlockTypeByRandom());
    EXPECT_EQ(drawn, (std::set{6, 7}));

    StageData all;
    for (int type = 1; type <= 7; ++type) all.AddPossibleBlockType(type);
    // All seven colours are in use, so there is none to give.
    EXPECT_EQ(all.GetImpossibleBlockTypeByRandom(), -1);
}

TEST(StageRecords, ANewGullyTakesThePlaceOfThoseItCrosses) {
    StageData stage;
    for (const int cell : {1, 5, 9}) stage.AddGullyIndice({cell, cell + 1});
    // The new gully shares cell 2 with the first and cell 5 with the second, so both go and only
    // the one from 9 to 10 stays beside it.
    EXPECT_EQ(stage.AddGullyIndice({2, 3, 4, 5}).id, 1);
    EXPECT_EQ(stage.GullyDataList().size(), 2u);
    // The cells may be given in reverse order, but they must be all of them: 5 and 4 alone find
    // nothing.
    EXPECT_EQ(stage.GetGullyData({5, 4, 3, 2}), stage.GetGullyData(4));
    EXPECT_EQ(stage.GetGullyData(Cells{5, 4}), nullptr);
}

TEST(StageRecords, RainFallsWhileItsTurnsRemain) {
    StageDataManager& manager = StageDataManager::it();
    manager.stageData = StageData();
    manager.stageData.turnCount = 20;
    // The two ends of a rainy spell may come in either order.
    for (const auto& turns : {std::pair(20, 15), std::pair(15, 20)}) {
        WeatherData& weather = manager.stageData.weatherData;
        weather.SetRainyTurn({turns, {8, 5}});
        std::string changes;
        // Turns count down, and both ends of a spell are rainy: 20 to 15 starts at 20 and is dry
        // from 14, 8 to 5 is dry from 4. Turns 22 and 21 lie above the turns of the stage and must
        // change nothing.
        for (int turn = 22; turn > 0; --turn) {
            if (weather.IsRainStartingTurn(turn)) changes += "rain " + std::to_string(turn) + " ";
            if (weather.IsRainEndingTurn(turn)) changes += "dry " + std::to_string(turn) + " ";
        }
        EXPECT_EQ(changes, "rain 20 dry 14 rain 8 dry 4 ");
        // The stage has 20 turns and the first spell begins at 20, so it rains from the start.
        EXPECT_TRUE(weather.IsRainingFromFirst());
    }

    manager.stageData.stageMode = EStageMode::TIME;
    // Clear goes back to 30 turns and no rain but keeps the mode of the stage.
    manager.Clear();
    EXPECT_EQ(manager.stageData.turnCount, 30);
    EXPECT_EQ(manager.stageData.stageMode, EStageMode::TIME);
    EXPECT_FALSE(manager.stageData.weatherData.HasRainyTurn());
}

}  // namespace
