#pragma once

#include <vector>

#include "puzzle/cycle/BlockRemovalInfo.h"

// Makes the board on which a stage begins, and finds the matches on it.
class BlockBoardManager {
public:
    static BlockBoardManager& it() {
        static BlockBoardManager manager;
        return manager;
    }

    void Init();
    void Clear() { _initialBlockMap.clear(); }

    // Block types by cell; -1 for a cell that begins without a block.
    const std::vector<int>& InitialBlockMap() const { return _initialBlockMap; }
    void SetInitialBlockMap(std::vector<int> types) { _initialBlockMap = std::move(types); }
    void SetInitialBlockTypeAt(int cell, int type) { _initialBlockMap[size_t(cell)] = type; }
    bool IsInitialEmptyPosition(int /*cell*/) const { return false; }            // meant to stay empty before the first turn

    std::vector<RemovalRecord> GetMatchedBlockInfos(int /*lhs*/, int /*rhs*/) { return {}; }       // of a swap; of the whole board for -1
    std::vector<RemovalRecord> GetMatchedBlockInfos(const std::vector<int>& /*cells*/) { return {}; }
    RemovalRecord CreateMatchedBlockInfoAt(int /*cell*/) { return nullptr; }
    void ClearMatchedBlockIndice() {}

    void RefreshHint() {}
    bool CheckMatchingBlockExist() { return true; }                               // the player has a move

private:
    std::vector<int> _initialBlockMap;
};
