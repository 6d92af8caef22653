#pragma once

#include <vector>

#include "puzzle/cycle/hints/HintInfo.h"
#include "puzzle/cycle/matching/MatchFindAlgorithm.h"

class BoardLayer;
class ObstacleLayer;

// Finds the moves of a board, given as a type map (the type of each cell's block), and keeps the best one: that with
// the largest match, or a special block when nothing matches.
class HintFinder {
public:
    bool FindHintBlocks(const std::vector<int>& blockTypes);                   // false when there is no move
    bool IsMove(const std::vector<int>& blockTypes, int cell, int neighbour);  // this swap matches or fires something

    const ::HintInfo& HintInfo() const { return _hintInfo; }
    bool IsUniqueHint() const { return _isUniqueHint; }  // no other swap makes a match
    bool HintRequired() const;                           // the player may need one now

    void SetHintInfo(const ::HintInfo& info, bool isUnique);  // one that a tutorial has chosen
    void ClearHint() { _hintInfo.Clear(); }
    void Clear() { ClearHint(); }

private:
    void LookAt(const std::vector<int>& blockTypes);
    bool IsSwappableAt(int cell) const;
    bool TrySwap(int cell, int neighbour);
    bool SetSpecialBlockAsLastResort();

    ::HintInfo _hintInfo;
    bool _isUniqueHint = false;

    // The search.
    const BoardLayer* _board = nullptr;
    const ObstacleLayer* _obstacles = nullptr;
    std::vector<int> _blockTypes;  // one pair of cells is swapped at a time
    MatchFindAlgorithm _matchFindAlgorithm;
};
