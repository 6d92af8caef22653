#include "Fuzz.h"

#include <gtest/gtest.h>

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
    BoardSize::Set(9, 11);
    Log::Recorder log;
    const auto stage = StageFileImporter::ImportWithData(text, compressed);
    EXPECT_EQ(log.Lines().size(), stage ? 0u : 1u) << log.Text();
    if (!stage) {
        EXPECT_EQ(BoardSize::cells, 99);
        return false;
    }
    EXPECT_EQ(int(stage->BlockDatas().size()), BoardSize::cells);

    // Real numbers are written with seven digits, so only the second copy is sure to be like the first.
    const auto copy = [&log](const StageData& original) {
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

TEST_F(StageFuzz, CompressedFiles) {
    Fuzz({Json::Parse(WHOLE_STAGE).ToBinary()}, [](const std::string& bytes) {
        return IsReadOrRefused(Crypto::ToBase64(Compression::ToBZip2(bytes, 1)), true);
    });
}

TEST_F(StageFuzz, DamagedCompression) {
    const std::string packed = Compression::ToBZip2(Json::Parse(WHOLE_STAGE).ToBinary());
    Fuzz({packed}, [](const std::string& bytes) { return IsReadOrRefused(Crypto::ToBase64(bytes), true); });
}

}  // namespace
