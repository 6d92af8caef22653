#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/objects/Object.h"
#include "puzzle/cycle/EBlockRemovalType.h"

class Block;
struct CleanerRemovalInfo;

// One removal from the board, whatever its cause: which cells go, from where, and when. BlockRemovalInfoMaker makes
// them. Delayed removals share one record, so it travels as a RemovalRecord.
struct BlockRemovalInfo {
    using DelayTimes = std::vector<float>;  // seconds by cell; those beyond its end go at once

    BlockRemovalInfo(EBlockRemovalType type, int index);
    BlockRemovalInfo(EBlockRemovalType type, int srcIndex, std::vector<int> indice);
    BlockRemovalInfo(EBlockRemovalType type, int srcIndex, std::vector<int> indice, DelayTimes delayTimes,
                     std::vector<int> impactIndice);

    EBlockRemovalType type;
    int srcIndex;                   // the special block's cell, that of a new one, or the first
    std::vector<int> indice;        // the cells to remove
    std::vector<int> impactIndice;  // cells that are only struck, which matters for paint
    bool hasPaint = false;          // it spreads paint

    Ref<Block> removingCleaner;                                 // the robot cleaner that does it
    std::shared_ptr<CleanerRemovalInfo> cleanerRemovalInfo;     // the cleaner's path
    std::shared_ptr<BlockRemovalInfo> aroundAttackRemovalInfo;  // of AROUND_ATTACK: the match beside the obstacles

    bool IsNormalMatch() const { return EBlockRemovalTypeUtil::IsNormalMatch(type); }
    bool IsCreatingSpecialBlock() const { return IsNormalMatch() && type != EBlockRemovalType::NORMAL_3; }
    bool IsSpecialMatch() const;  // a blast
    bool IsRainbowBlock() const { return type == EBlockRemovalType::SPECIAL_RAINBOW; }
    bool IsFairyAttack() const { return type == EBlockRemovalType::CROSS_BLOCK_ATTACK; }
    bool IsHorizontal4Match() const;

    void SetSwapInfo(int from, int to);  // the player's move that led to it
    bool IsSwapped() const { return _swappedFrom != _swappedTo; }
    std::pair<int, int> SwapInfo() const { return {_swappedFrom, _swappedTo}; }

    float GetDelayTimeAt(int index) const;
    void RemoveDataInRainbowMatch(int index);  // the later links come earlier then
    void Clear();

    static constexpr float RAINBOW_LINK_STEP = 0.05f;  // seconds between two links of a rainbow

private:
    DelayTimes _delayTimes;
    int _swappedFrom = 0, _swappedTo = 0;
};

using RemovalRecord = std::shared_ptr<BlockRemovalInfo>;
