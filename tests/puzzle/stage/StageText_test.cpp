#include "puzzle/stage/StageText.h"

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/files/Files.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageFileImporter.h"

namespace {

constexpr int TOP = 1000;  // places above the first row

// The places where blocks come in.
std::vector<int> PlantsOf(const StageData& stage) {
    std::vector<int> places;
    for (const BlockPlantData& plant : stage.BlockPlantDatas()) places.push_back(plant.index);
    return places;
}

TEST(StageText, SaysAllThatAStageNeeds) {
    using namespace EBlockType;
    using EBoardTileType::ICE_LV_1, EBoardTileType::NOT_EXIST;
    const auto stage = StageText::Read(R"(
name STAGE_9
turns 22                 # comments end a line
colours apple 2 pear
goal 3 20
goal crate 2 5
goal ice 4
limit honey 3

W crate 2
i ice 3 4
l wrap
B icebox 3
    types 5 101

board
    o o W W W o o o o o o
    o . . i . o o o o o o
    o o o o o o o o o o 7
    o B l l o o l o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
)");
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->stageName, "STAGE_9");
    EXPECT_EQ(stage->turnCount, 22);
    EXPECT_EQ(stage->GetPossibleBlockTypes(), (std::vector<int>{NORMAL_1, NORMAL_2, NORMAL_3}));
    EXPECT_EQ(stage->missionData.MissionTypes(),
              (std::vector<int>{NORMAL_3, WOOD_LV_1, MissionData::TYPE_BOARD_TILE_DELTA + ICE_LV_1}));
    EXPECT_EQ(stage->missionData.GetCount(WOOD_LV_1), 5);
    EXPECT_EQ(stage->missionData.GetMaxBlockCount(HONEY_LV_1), 3);

    EXPECT_EQ(stage->GetBlockDataAt(2), WOOD_LV_1 + 1);
    EXPECT_EQ(stage->GetBoardDataAt(2), EBoardTileType::NORMAL);
    EXPECT_EQ(stage->GetBoardDataAt(12), NOT_EXIST);
    EXPECT_EQ(stage->GetBlockDataAt(12), NOT_DEFINED);
    EXPECT_EQ(stage->GetBoardDataAt(14), ICE_LV_1 + 2);
    EXPECT_EQ(stage->GetBlockDataAt(14), NORMAL_4);
    EXPECT_EQ(stage->GetBlockDataAt(32), NORMAL_7);
    EXPECT_EQ(stage->missionObjectData.iceBoxDatas[0].index, 34);
    EXPECT_EQ(stage->missionObjectData.iceBoxDatas[0].types, (std::vector<int>{NORMAL_5, SPECIAL_MATCH_4_V}));
    EXPECT_EQ(stage->obstacleData.BubbleWrapDatas().size(), 2u);

    std::vector<int> topRow;
    for (int column = 0; column < 11; ++column) topRow.push_back(TOP + column);
    EXPECT_EQ(PlantsOf(*stage), topRow);
    EXPECT_EQ(stage->BlockPlantDatas()[0].gravity, EDirection::BOTTOM);
}

TEST(StageText, ASmallBoardStandsInTheMiddleAndFlowsBeginAtItsRim) {
    const auto stage = StageText::Read(R"(
seconds 60
colours 1 2 3
board
    . o o
    o . o
    o + o
    o o o
gravity
    v v <
    v v <
    v v v
    v v v
)");
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->stageMode, EStageMode::TIME);
    EXPECT_EQ(BoardSize::cells, 99);
    // Its upper left corner is cell 26. Blocks come out of the cells beside it, and out of the opening in 49; those
    // that fall from 27 come from 28.
    EXPECT_EQ(PlantsOf(*stage), (std::vector{29, 26, 40, 49}));
}

// The upper cell ends both flows. New blocks still come in at both ends, and a warp between them still takes blocks.
TEST(StageText, FlowsThatMeetEnd) {
    const auto stage = StageText::Read("colours 1 2 3\nboard\n +\n o\n o\ngravity\n v\n v\n ^");
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->GetGravityDataAt(49), EDirection::END_POINT_BOTTOM);
    EXPECT_EQ(stage->GetGravityDataAt(60), EDirection::TOP);
    EXPECT_EQ(PlantsOf(*stage), (std::vector{38, 71}));
    EXPECT_EQ(stage->BlockPlantDatas()[0].gravity, EDirection::BOTTOM);

    const auto warped = StageText::Read("colours 1 2 3\nwarp a e\nboard\n a . e\n o . o\ngravity\n v v v\n ^ v v");
    ASSERT_TRUE(warped);
    EXPECT_EQ(warped->GetGravityDataAt(37), EDirection::BOTTOM);
}

TEST(StageText, SaysWhatItDoesNotUnderstand) {
    struct {
        std::string text, reason;
    } cases[] = {
        {"turns", "line 1 "},
        {"turns many", "\"many\""},
        {"\ntruns 20", "line 2 "},
        {"goal crate 9 5", "level"},
        {"board\n    o x o", "what x is"},
        {"board\n    o o\n    o", "differ"},
        {"board\n    o o\ngravity\n    v", "differ"},
        {"board\n    o o\ngravity\n    v 7", "towards 7"},
    };
    for (const auto& [text, reason] : cases) {
        Log::Recorder log;
        EXPECT_FALSE(StageText::Read(text)) << text;
        EXPECT_EQ(log.Lines().size(), 1u) << log.Text();
        EXPECT_TRUE(log.Has(ELog::ERROR, reason)) << log.Text();
    }
}

TEST(StageText, AllStagesOfTheContentCanBeRead) {
    const auto paths = Files::ListContent("stages");
    EXPECT_FALSE(paths.empty());
    for (const std::string& path : paths) {
        const auto stage = StageText::Read(Files::ReadContent(path).value_or(""));
        ASSERT_TRUE(stage) << path;
        EXPECT_FALSE(stage->missionData.MissionTypes().empty()) << path;
        EXPECT_GT(stage->turnCount + stage->timeSec, 0) << path;
    }
}

}  // namespace
