/*
 * Feeds altered stages to the importer and checks that each one is either read whole or refused
 * cleanly. Fuzz gets a seed and a check, and the check answers whether the input was accepted. The
 * seeds enter at different depths: plain JSON, the binary form before compression, and the
 * compressed bytes themselves. One more test builds a board from every accepted stage and plays on
 * it.
 */
#include "Fuzz.h"

#include <gtest/gtest.h>

#include "Headless.h"
#include "Player.h"
#include "engine/Log.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/values/Json.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageFileImporter.h"
#include "puzzle/stage/WholeStage.h"

namespace {

// A stage is read whole or not at all, and one that was read can be written.
bool IsReadOrRefused(const std::string& text, bool compressed) {
    // An accepted text leaves its own board size behind, so without this the check after a refusal
    // would see the size of an earlier input.
    BoardSize::Set(9, 11);
    Log::Recorder log;
    const auto stage = StageFileImporter::ImportWithData(text, compressed);
    EXPECT_EQ(log.Lines().size(), stage ? 0u : 1u) << log.Text();
    if (!stage) {
        EXPECT_EQ(BoardSize::cells, 99);
        return false;
    }
    // However few blocks the text lists, an accepted stage has one entry for each cell.
    EXPECT_EQ(int(stage->BlockDatas().size()), BoardSize::cells);

    // Real numbers are written with seven digits, so only the second copy is sure to be like the first.
    const auto copy = [&log](const StageData& original) {
        // Goes through the plain form even if the input was packed, so both copies are compared as
        // readable text.
        auto read = StageFileImporter::ImportWithData(StageFileExporter::ToText(original, false), false);
        EXPECT_TRUE(read) << log.Text();
        return read ? std::move(*read) : StageData();
    };
    const StageData first = copy(*stage);
    EXPECT_EQ(StageFileExporter::ToText(copy(first), false), StageFileExporter::ToText(first, false));
    return true;
}

class StageFuzz : public testing::Test {
protected:
    ~StageFuzz() override { BoardSize::Set(9, 11); }
};

TEST_F(StageFuzz, PlainFiles) {
    Fuzz({WHOLE_STAGE}, [](const std::string& text) { return IsReadOrRefused(text, false); });
}

class StagePlayFuzz : public Headless {
protected:
    ~StagePlayFuzz() override { BoardSize::Set(9, 11); }
};

// What is accepted can be played.
TEST_F(StagePlayFuzz, AcceptedStagesBegin) {
    // Twelve cells with plants, a stick, a light obstacle and a bubble wrap, so altered values
    // reach many kinds of records. The last cell has floor 0 and block -1.
    constexpr const char* SMALL_STAGE =
        R"({"board_size_h": 4, "board_size_v": 3, "turn": 9, "possible_block_types": [1, 2, 3, 4],
        "board_data": [1, 1, 1, 1, 1, 12, 1, 1, 1, 1, 1, 0], "block_data": [0, 0, 0, 0, 101, 0, 0, 0, 0, 0, 103, -1],
        "gravity_data": [4, 4, 4, 4, 4, 4, 4, 6, 4, 4, 4, 4], "mission_data": {"type": [1], "count": [9]},
        "plant_data": [{"index": 1000, "gravity": 4, "list": [1, 2]}, {"index": 1001, "gravity": 4}, {"index": 1003, "gravity": 4}],
        "obstacle_data": {"stick_data": [{"inLhs": 1, "inRhs": 2, "type": 101}], "light_obstacles": [{"index": 8, "type": 12}],
                          "bubble_wrap": [{"group_list": [6, 7]}]}})";
    Fuzz({SMALL_STAGE}, [](const std::string& text) {
        Log::Recorder log;
        const auto stage = StageFileImporter::ImportWithData(text, false);
        if (!stage) return false;

        // Some values pass the importer and would do harm only when the board is built or moves,
        // so a special block is used and a second passes before the log is searched.
        const Board board(*stage);
        Player::UseSpecialBlock();
        Wait(1);
        EXPECT_EQ(log.Count(ELog::EXCEPTION), 0) << log.Text();
        EXPECT_FALSE(log.Has(ELog::ERROR, "Not defined type")) << log.Text();
        return true;
    });
}

TEST_F(StageFuzz, CompressedFiles) {
    // The bytes are altered first and compressed afterwards, so the packing is always intact and
    // the changes reach the reader of the binary form.
    Fuzz({Json::Parse(WHOLE_STAGE).ToBinary()}, [](const std::string& bytes) {
        return IsReadOrRefused(Crypto::ToBase64(Compression::ToBZip2(bytes, 1)), true);
    });
}

TEST_F(StageFuzz, DamagedCompression) {
    // Here the finished package is altered, so the changes hit decompression first. Base64 is
    // applied last and stays well-formed.
    const std::string packed = Compression::ToBZip2(Json::Parse(WHOLE_STAGE).ToBinary());
    Fuzz({packed}, [](const std::string& bytes) { return IsReadOrRefused(Crypto::ToBase64(bytes), true); });
}

}  // namespace
