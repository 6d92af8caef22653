#pragma once

#include <span>
#include <string>

#include "engine/values/FieldsJson.h"
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/obstacles/foreobjects/EForeObjType.h"

struct Outline;

// What one cell of a written stage (StageText.h) has. Blocks are called what their rules say (BlockRules.h); the source
// file lists the names of all other things.
struct StageTextCell {
    // "crate 2", "ice 3 pear", or the number of a colour. Throws what is wrong.
    static StageTextCell Read(std::span<const std::string> words);
    static int NumberIn(const std::string& word);

    int Goal() const;  // what its floor or its block counts for

    static constexpr int NO_WRAP = -1, WRAP_OF_LETTER = 0;
    static constexpr int HIGHEST_NUMBER = 10'000;  // of wraps, and of blocks and floors without a name

    int floor = EBoardTileType::NORMAL;
    int block = EBlockType::RANDOM;
    int obstacle = EObstacleType::NOT_DEFINED;
    int wrap = NO_WRAP;
    int fore = EForeObjType::EMPTY;

    BlockWord::AddRecord addRecord = nullptr;
    BlockWord::AddRecord addPackedRecord = nullptr;  // of what a box holds
    const Outline* record = nullptr;                 // the lines that fill them

    template <auto list> static void AddTo(MissionObjectData& records, const Json& json) {
        FromJson(json, (records.*list).emplace_back());
    }
};
