#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/Single.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/stage/CellType.h"

// The baby blocks of a stage: where they want to go, when the next one comes in, and what it looks like. There are
// three looks, which are block types of their own and count for one goal.
class BabyBlockManager {
public:
    static BabyBlockManager& it() { return Single<BabyBlockManager>(); }

    void Init();
    void Clear() { *this = {}; }

    // Where they leave the board.
    const std::vector<CellType>& BabyBlockDatas() const { return _babyBlockDatas; }  // the ends of warps too
    bool HasBabyBlockDstAt(int cell, int blockType) const;

    // New ones come in, at most one a turn, until the stage's limit is reached or enough are there for the goal.
    // None ever comes to a stage that begins without one.
    bool HasNewBabyBlock() const;              // one is due
    int GetNewBabyBlockType(int plantIndex);   // hands it out; 0 where none may come in
    void UpdateBabyBlockCount(int blockType);  // one has left the board

    // All looks are used before one is used twice.
    int GetBabyBlockType();
    void RemoveBabyBlockType(int look);  // it has reached the goal panel

private:
    static constexpr int GOAL = EBlockType::BABY_BLOCK_START;
    static constexpr int LOOKS = EBlockType::BABY_BLOCK_END - EBlockType::BABY_BLOCK_START + 1;

    void InitBabyBlockCount();
    void ScheduleIfRequired();
    bool CheckNewBabyBlockRequired() const;
    int GetBabyBlockCreationTurn() const;
    bool HasBabyBlockCreatingAt(int turn) const;
    int GetNextBabyBlockType();

    std::vector<CellType> _babyBlockDatas;
    std::optional<int> _babyBlockCount;                        // on the board
    std::vector<int> _creatingTurns;                           // from which used turn on each planned one is due
    std::optional<std::array<int, LOOKS>> _babyBlockTypeData;  // how many have each look; none before the first
};
