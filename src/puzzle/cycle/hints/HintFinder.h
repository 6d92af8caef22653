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
    bool IsUniqueHint() const { return _isUniqueHint; }                 // no other swap makes a match
    const std::vector<int>& HintIndice() const { return _hintIndice; }  // the special block that was set, if any
    bool HintRequired() const;                                          // the player may need one now

    // Hints that others choose.
    void SetHintInfo(const ::HintInfo& info, bool isUnique);
    void SetSpecialBlockHint(int cell);                              // -1 for the first one on the board
    void SetTutoBlockHint(const std::vector<int>& touchableIndice);  // one cell to tap, or two to swap

    void ClearHint();
    void Clear() { ClearHint(); }

private:
    void LookAt(const std::vector<int>& blockTypes);
    bool IsSwappableAt(int cell) const;
    bool TrySwap(int cell, int neighbour);
    bool SetSpecialBlockAsLastResort();

    ::HintInfo _hintInfo;
    std::vector<int> _hintIndice;
    bool _isUniqueHint = false;

    // The search.
    const BoardLayer* _board = nullptr;
    const ObstacleLayer* _obstacles = nullptr;
    std::vector<int> _blockTypes;  // one pair of cells is swapped at a time
    MatchFindAlgorithm _matchFindAlgorithm;
};
