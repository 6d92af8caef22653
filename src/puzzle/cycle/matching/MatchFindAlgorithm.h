#pragma once

#include <array>
#include <vector>

#include "puzzle/cycle/matching/MatchInfo.h"

class BlockLayer;
class ObstacleLayer;

// Finds the shape to which a cell belongs: lines, crossing lines and squares of one colour.
//
// Up to two cells count in each direction from the source. A line of three then looks for another one that crosses it
// beside the source, and a bend for the fourth corner of its square. The deep search does the same from the cells two
// steps away, where a longer shape may have its middle.
class MatchFindAlgorithm {
public:
    // On a type map, or on the board without one. Cells that were taken by other matches don't count. Null when there
    // is no line of three; the result stays until the next search.
    const MatchInfo* Find(int cell, const std::vector<int>* blockTypes, const std::vector<int>* checkedIndice,
                          bool deep);

private:
    int GetTypeAt(int cell) const;
    bool CheckValid(int cell) const;    // of the source's colour, and free to match
    bool CheckSettled(int cell) const;  // like CheckValid, for blocks that are moving

    void SetMatchInfo(MatchInfo& info, int cell) const;
    void SetCenterAdditionalInfo();
    void CheckRectMatch();
    void CheckMatchOver5();
    bool CheckExtraInfo3Match(int lhs, int rhs, int direction4);
    bool CheckSideMatch(int direction4);

    const std::vector<int>* _blockTypes = nullptr;
    const std::vector<int>* _checkedIndice = nullptr;
    BlockLayer* _blocks = nullptr;
    const ObstacleLayer* _obstacles = nullptr;
    int _srcIndex = -1;
    int _srcType = -1;
    MatchInfo _centerInfo;
    std::array<MatchInfo, 4> _sideInfo;  // around the cells two steps away, by EDirection4
};
