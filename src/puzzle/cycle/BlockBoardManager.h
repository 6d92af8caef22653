#pragma once

#include <utility>
#include <vector>

#include "engine/Single.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/hints/HintFinder.h"
#include "puzzle/cycle/matching/MatchFinder.h"

// Knows which matches the board has and which moves it offers, and makes boards that have a move and no match: that on
// which a stage begins, and those of a shuffle. A board is a type map: the type of each cell's block, -1 for none.
class BlockBoardManager {
public:
    static BlockBoardManager& it() { return Single<BlockBoardManager>(); }

    void Init();  // makes the board of the stage at hand
    void Clear();

    // The board on which the stage began. Empty outside a stage.
    const std::vector<int>& InitialBlockMap() const { return _initialBlockMap; }
    void SetInitialBlockMap(std::vector<int> types) { _initialBlockMap = std::move(types); }
    void SetInitialBlockTypeAt(int cell, int type) { _initialBlockMap.at(size_t(cell)) = type; }
    bool IsInitialEmptyPosition(int cell) const;  // nothing falls into it before the first move
    bool HasWoodBlockOnInitial() const;

    // Matches on the board as it is: those of a swap (of the whole board for -1), those of some cells, and that of a
    // cell where a block has just landed. No cell is part of two matches until the cells are cleared.
    std::vector<RemovalRecord> GetMatchedBlockInfos(int lhs, int rhs) {
        return _matchFinder.GetMatchedBlockInfo(lhs, rhs);
    }
    std::vector<RemovalRecord> GetMatchedBlockInfos(const std::vector<int>& cells) {
        return _matchFinder.GetMatchedBlockInfo(cells);
    }
    RemovalRecord CreateMatchedBlockInfoAt(int cell) { return _matchFinder.Find(cell, nullptr, true); }
    void ClearMatchedBlockIndice() { _matchFinder.ClearMatchedIndice(); }

    // The player's moves. Both look for a new hint.
    void RefreshHint() { CheckMatchingBlockExist(); }
    bool CheckMatchingBlockExist();  // false when the board has to be shuffled
    ::HintFinder& HintFinder() { return _hintFinder; }

    // Boards for a shuffle of some cells. The first deals the types that these cells have, once: after a match it wants
    // to be called again, and keeps what had none. The second takes new colours; its map is empty when no board was
    // found.
    enum EShuffleResult { SHUFFLE_RESULT_SUCCESS, SHUFFLE_RESULT_FAIL, SHUFFLE_RESULT_MATCHED };
    EShuffleResult ShuffleBlockMap(std::vector<int>& resultMap, const std::vector<int>& cells, std::vector<int> types);
    std::vector<int> ReinitBlockBoardOnShuffle(const std::vector<int>& cells, const std::vector<int>& shuffleMap);

    static constexpr int INIT_TRY_COUNT = 500;  // for each way of making a board

private:
    using ForcedCells = std::vector<std::pair<int, int>>;  // cells with their types

    template <class Fill> bool TryToMakeBoard(std::vector<int>& map, const Fill& getTypeAt);
    void BreakMatches(std::vector<int>& map);
    static ForcedCells GetListOnException(int step);
    void ShuffleBlockWithOriginType(std::vector<int>& resultMap, const std::vector<int>& cells,
                                    std::vector<int>& types) const;

    std::vector<int> _initialBlockMap;
    MatchFinder _matchFinder;
    ::HintFinder _hintFinder;

    // A shuffle that keeps finding a match at the same place has to begin anew.
    static constexpr int NO_MATCH_YET = -999;
    int _lastSuccessInitIndex = NO_MATCH_YET;
    int _shuffleResultInMatchCount = 0;
};
