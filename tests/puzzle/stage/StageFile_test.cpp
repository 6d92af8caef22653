/*
 * Checks how stages travel between StageData and JSON text, packed text and files. Reading also
 * sets BoardSize, which is shared by the whole program, so the fixture puts it back after each
 * test. The tests cover three sides: a stage comes back unchanged after writing and reading,
 * repeated or odd entries are merged or accepted, and a broken file is refused as a whole. A
 * refused file yields no stage, logs a single error and leaves BoardSize as it was.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageFileImporter.h"
#include "puzzle/stage/WholeStage.h"

namespace {

class StageFile : public testing::Test {
protected:
    // Runs even when an assertion has ended the test early, so the next test finds the usual 99
    // cells again.
    ~StageFile() override { BoardSize::Set(9, 11); }

    // A refusal fails the test but still returns an empty stage, so the caller can go on without
    // reading from nothing.
    static StageData Read(const std::string& json) {
        auto stage = StageFileImporter::ImportWithData(json, false);
        EXPECT_TRUE(stage) << json;
        return stage ? std::move(*stage) : StageData();
    }
    // A file of a board of four by three cells.
    static std::string Small(const std::string& members) {
        // The comma is added only when members follow, so Small("") is still valid JSON. The board
        // has twelve cells, numbered 0 to 11.
        return R"({"board_size_h": 4, "board_size_v": 3)" + (members.empty() ? "" : ", " + members) + "}";
    }

    static std::string Write(const StageData& stage) { return StageFileExporter::ToText(stage, false); }
};

TEST_F(StageFile, ReadingAndWritingChangesNothing) {
    const StageData stage = Read(WHOLE_STAGE);
    // Compared character by character, so WHOLE_STAGE must be written in exactly the order and
    // form that the exporter uses.
    EXPECT_EQ(Write(stage), WHOLE_STAGE);

    const auto unpacked = StageFileImporter::ImportWithCompressedData(StageFileExporter::ToText(stage, true));
    ASSERT_TRUE(unpacked);
    EXPECT_EQ(Write(*unpacked), WHOLE_STAGE);

    const std::string folder = testing::TempDir() + "stages/";
    for (const std::string name : {"7.json", "7_Compressed.txt"}) {
        // The name decides the form: "7.json" has six characters and is written plain, the longer
        // name is written packed. Import isn't told which it gets and has to find out for itself.
        ASSERT_TRUE(StageFileExporter::Export(stage, folder + name, name.size() > 6));
        const auto read = StageFileImporter::Import(folder + name);
        ASSERT_TRUE(read) << name;
        EXPECT_EQ(Write(*read), WHOLE_STAGE);
    }
}

TEST_F(StageFile, NumbersMayStandWithOrWithoutQuotesAndWhatIsMissingHasADefault) {
    const StageData stage =
        Read(R"({"board_size_h": 3, "board_size_v": "2", "turn": 25, "time": 60.5, "stage_name": "a\"b",
                                     "possible_block_types": [1, "2", 1], "board_data": [1, 1, 1, 1], "unknown": [7]})");
    // Three by two cells, although one of the numbers stands in quotes.
    EXPECT_EQ(BoardSize::cells, 6);
    EXPECT_EQ(BoardSize::columns, 3);
    EXPECT_EQ(stage.turnCount, 25);
    EXPECT_EQ(stage.timeSec, 0);
    EXPECT_EQ(stage.stageName, "a\"b");
    EXPECT_FALSE(stage.HasTutorial());
    EXPECT_EQ(stage.robotCleanerMaxValue, 1);
    // The second 1 is dropped, and the four floors given are filled up with 0 to the six cells of
    // the board.
    EXPECT_EQ(stage.GetPossibleBlockTypes(), (std::vector{1, 2}));
    EXPECT_EQ(stage.BoardDatas(), (std::vector{1, 1, 1, 1, 0, 0}));
    EXPECT_EQ(stage.GetBlockDataAt(5), 0);
    // Cell 6 is the first beyond the board. Asking for a block there gives -1, but asking for a
    // floor outside the board gives 0.
    EXPECT_EQ(stage.GetBlockDataAt(6), -1);
    EXPECT_EQ(stage.GetBoardDataAt(-1), 0);
    EXPECT_TRUE(stage.missionData.MissionTypes().empty());
}

TEST_F(StageFile, OddButValidFilesAreRead) {
    // Cells of cleaners and the way of a floating object aren't held to the board, and unknown
    // members such as editor_note are skipped, even with a block number that would be refused in
    // block_data.
    const StageData stage = Read(R"({"board_size_h": 11, "board_size_v": 9, "possible_block_types": [1, 2],
        "indice_to_create_cleaner": [12, -1, 30], "editor_note": {"index": 500, "block_data": [9999]},
        "floating_data": [{"index": 4, "type": 1, "way": [-7]}],
        "obstacle_data": {"stick_data": [{"inLhs": 1003, "inRhs": 3, "type": 101}]}})");
    EXPECT_EQ(stage.GetIndiceToCreateCleaner(), (std::vector{12, -1, 30}));
    // The stick was written with its ends the other way round; the order of the ends doesn't
    // matter.
    EXPECT_TRUE(stage.obstacleData.HasStickDataAt(3, 1003));
}

// A file says the same thing twice, or in an old way.
TEST_F(StageFile, RepeatedEntriesAreMerged) {
    const StageData stage = Read(R"({"board_size_h": 4, "board_size_v": 3, "possible_block_types": [1, 2],
        "plant_data": [{"index": 1000, "gravity": 4}, {"index": 1001}, {"index": 1000, "gravity": 2}],
        "floating_data": [{"index": 4, "type": 1}, {"index": 4, "type": 101}],
        "trigger_data": {"trigger_type": [{"index": 1, "type": 11}, {"index": 1, "type": -1}, {"index": 2, "type": 0}]},
        "obstacle_data": {"light_obstacles": [{"index": 1, "type": 111}, {"index": 2, "type": 101}, {"index": 3, "type": 21},
                                              {"index": 5, "type": 11}, {"index": 5, "type": 12}],
                          "bubble_wrap": [{"group_list": [4, 6, 5]}, {"group_list": [0, 8, 9, 4, 9]}]},
        "facility_data": {"drone_data": [{"index": 1, "order": 1}, {"index": 2}, {"index": 1, "order": 5}],
                          "warp_data": [{"srcIndex": 1, "dstIndex": 2}, {"srcIndex": 2, "dstIndex": 3}, {"srcIndex": 1, "dstIndex": 4}]},
        "hidden_obj": [{"type": 1, "auto_setting_unable_to_put": [1], "auto_setting_count": 2},
                       {"type": 1, "auto_setting_unable_to_put": [1, 2], "predefineData": [{"index": 1, "type": 3, "width": 1, "height": 1}]}],
        "gravity_effect": {"a_to_b_indice": [{"a": 1, "b": [2, 2]}, {"a": 1, "b": [3]}], "starting_indice": [1, 1]}})");

    // Entries for the same place but with different gravity are different plants, so all three
    // stay. The one with gravity 2 is third in the file but second in the list.
    ASSERT_EQ(stage.BlockPlantDatas().size(), 3u);
    EXPECT_EQ(stage.GetBlockPlantDataAt(1000).size(), 2u);
    EXPECT_EQ(stage.GetBlockPlantDataByGravityAt(1000, 2), &stage.BlockPlantDatas()[1]);
    // Of two entries for one cell the later one counts.
    EXPECT_EQ(stage.GetFloatingObjectDataAt(4), 101);
    ASSERT_EQ(stage.foreObjectData.foreObjectTypes.size(), 1u);

    const ObstacleData& obstacles = stage.obstacleData;
    EXPECT_EQ(obstacles.GetObstacleTypeAt(5), 12);
    EXPECT_EQ(obstacles.GetObstacleTypeAt(3), 21);
    EXPECT_EQ(obstacles.GetObstacleTypeAt(2), -1);
    std::string sheets;  // cells that don't hang together are sheets of their own, and no cell lies under two
    // On four columns 4, 5 and 6 hang together, which makes 3. The second list loses 4, already
    // taken, and its repeated 9; without 4, cell 0 is cut off from 8 and 9, which makes 1 and 2.
    // The last 1 is a cell that is in neither list and comes from another entry of the file.
    for (const auto& sheet : obstacles.BubbleWrapDatas()) sheets += Json(int(sheet.groupIndice.size())).AsText();
    EXPECT_EQ(sheets, "3121");

    // The later drone replaces the earlier one but keeps its place at the front of the list.
    EXPECT_EQ(stage.facilityData.GetDroneBlockDataAt(1)->order, 5);
    EXPECT_EQ(stage.facilityData.DroneDatas()[0].index, 1);
    ASSERT_EQ(stage.facilityData.WarpDatas().size(), 2u);
    // Warps behave differently: the first warp from cell 1 is removed and the later one is added
    // at the end, so the list is 2 to 3, then 1 to 4.
    EXPECT_EQ(stage.facilityData.WarpDatas()[1].dstIndex, 4);

    ASSERT_EQ(stage.hiddenObjData.kinds.size(), 2u);
    // Both entries of type 1 become one: their blocked cells are joined, and the count of 2
    // survives although the second entry has none. The object of type 3 written inside the second
    // entry gets a kind of its own.
    EXPECT_EQ(stage.hiddenObjData.Find(1)->unableToPut, (std::vector{1, 2}));
    EXPECT_EQ(stage.hiddenObjData.Find(1)->count, 2);
    EXPECT_EQ(stage.hiddenObjData.Find(3)->predefined.size(), 1u);
    EXPECT_EQ(stage.gravityEffectData.AtoBIndice()[0].to, (std::vector{2, 3}));
}

// Whatever is wrong, nothing of the file counts, and the log has one line.
TEST_F(StageFile, BrokenFilesAreRefusedAsAWhole) {
    // The reason is a piece of the expected log line. The sizes can't be judged by their product:
    // -11 × -9 gives the usual 99, and 65536 × 65536 is 2 to the 32nd, too large for a 32-bit
    // number. Many of the small files name no colours either, yet the log must give the reason
    // listed here, so the order of the checks matters.
    struct {
        std::string json, reason;
    } cases[] = {
        {"", "no stage file"},
        {"[]", "no stage file"},
        {"{}", "0 × 0"},
        {R"({"board_size_h": 11})", "11 × 0"},
        {R"({"board_size_h": -11, "board_size_v": -9})", "-11 × -9"},
        {R"({"board_size_h": 65536, "board_size_v": 65536})", "65536 × 65536"},
        {Small(R"("mission_data": {"trigger_type": [3, 3], "trigger_max_count": [1, 1]})"), "twice"},
        {Small(R"("floating_data": [{"index": 12}])"), "12"},
        {Small(R"("floating_data": [{"index": 1001}])"), "1001"},
        {Small(R"("plant_data": [{"index": 1012}])"), "1012"},
        {Small(R"("plant_data": [{"index": 5001}])"), "5001"},
        {Small(R"("water_way_data": [{"way": [1, 2, -1]}])"), "-1"},
        {Small(R"("hidden_obj": [{"predefineData": [{"index": 3, "width": 2, "height": 1}]}])"), "hidden"},
        {Small(R"("hidden_obj": [{"auto_setting_count": 2000000000}])"), "hidden"},
        {Small(R"("block_data": [0, 0, 0, 0, 566])"), "book"},
        {Small(""), "colours"},
        {Small(R"("possible_block_types": [3, 3])"), "colours"},
        {Small(R"("possible_block_types": [1, 2, 99])"), "no colour 99"},
        {Small(R"("possible_block_types": [1, 2, 0])"), "no colour 0"},
        {Small(R"("gravity_data": [4, 2147483647])"), "no direction 2147483647"},
        {Small(R"("gravity_data": [9])"), "no direction 9"},
        {Small(R"("block_data": [9999])"), "no block 9999"},
        {Small(R"("board_data": [1, 16])"), "no floor 16"},
        {Small(R"("plant_data": [{"index": 1000, "list": [104]}])"), "no block 104"},
        {Small(R"("facility_data": {"warp_data": [{"srcDirection": 4}]})"), "no side 4"},
        {Small(R"("obstacle_data": {"stick_data": [{"inLhs": 0, "inRhs": 1}]})"), "no stick 0"},
        {std::string(1 << 20, ' ') + "{}", "long"},
    };
    for (const auto& [json, reason] : cases) {
        // A new recorder for each case, so the single line belongs to this file alone.
        Log::Recorder log;
        EXPECT_FALSE(StageFileImporter::ImportWithData(json, false)) << json;
        EXPECT_EQ(log.Lines().size(), 1u) << log.Text();
        EXPECT_TRUE(log.Has(ELog::ERROR, reason)) << log.Text();
        // Many of these files name a valid size of four by three, which must not stay behind once
        // the file is refused.
        EXPECT_EQ(BoardSize::cells, 99);
    }

    const std::string packed = StageFileExporter::ToText(Read(WHOLE_STAGE), true);
    // Reading the whole stage has set BoardSize, so it is put back before the refusals are checked
    // against 99 cells.
    BoardSize::Set(9, 11);
    // Damage at three depths: text that isn't Base64, Base64 that holds no packed stage, and a
    // packed stage cut in half. Dividing by 8 before multiplying by 4 keeps the half a multiple of
    // four characters, so it is still well-formed Base64.
    for (const std::string& text :
         {std::string("no Base64!"), std::string("QUJD"), packed.substr(0, packed.size() / 8 * 4)}) {
        Log::Recorder log;
        EXPECT_FALSE(StageFileImporter::ImportWithCompressedData(text)) << text;
        EXPECT_EQ(log.Lines().size(), 1u) << log.Text();
        EXPECT_EQ(BoardSize::cells, 99);
    }
}

}  // namespace
