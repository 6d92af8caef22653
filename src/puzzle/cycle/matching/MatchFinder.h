#pragma once

#include <vector>

#include "core/listeners/ObserverManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/matching/MatchFindAlgorithm.h"

// Finds matches on the board, or on a type map (the type of each cell's block). It remembers the cells of what it
// found, so that none counts for two matches.
class MatchFinder : public Object, public IHashReceiver {
public:
    // The match of one cell, on the board when no map is given. The deep search also tries the far ends of its lines.
    RemovalRecord Find(int cell, const std::vector<int>* blockTypes, bool deep);

    std::vector<RemovalRecord> GetMatchedBlockInfo(int lhs, int rhs);  // of a swap; of the whole board for -1
    std::vector<RemovalRecord> GetMatchedBlockInfo(const std::vector<int>& cells);
    void ClearMatchedIndice() { _checkedIndice.clear(); }

    // Whether a map has a match. It remembers the last cell before that match and goes on behind it the next time: who
    // makes a board keeps the part that has none.
    bool HasMatchedBlockWithTypes(const std::vector<int>& blockTypes);
    int LastSuccessInitIndex() const { return _lastSuccessInitIndex; }
    void SetLastSuccessInitIndex(int cell) { _lastSuccessInitIndex = cell; }

    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;  // nothing matches after a skip
    void Clear();

private:
    RemovalRecord GetMatchedBlockInfoBySwapAt(int cell, int swappedCell);

    bool _matchable = true;
    int _lastSuccessInitIndex = -1;
    std::vector<int> _checkedIndice;  // cells of the matches so far
    MatchFindAlgorithm _matchFindAlgorithm;
};
