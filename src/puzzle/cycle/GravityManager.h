#pragma once

#include <vector>

#include "engine/Single.h"

// Where blocks fall. Every cell has its own gravity, an EDirection; one that is an end point keeps what arrives there.
// Blocks also come from places outside the board (IndexUtil.h), which have the gravity of their plants.
class GravityManager {
public:
    static GravityManager& it() { return Single<GravityManager>(); }

    void Init();            // for the stage at hand, after its plants
    void InitForMapTool();  // like Init, but every neighbour counts as a source
    void UpdateTable();     // when cells were opened or closed to blocks

    int GetGravityAt(int index) const;           // -1 off the board
    void SetGravityAt(int cell, int direction);  // the tables stay as they are
    bool HasNormalGravityDirection() const;      // everything falls down

    // The way on from a cell: straight, or in a direction relative to its gravity (GravityIndexHelper.h).
    int GetNextIndex(int cell) const;
    int GetNextIndex(int cell, int relativeDirection) const;
    static int GetMovingDirection(int gravity, int relativeDirection);
    static int GetMovingDirectionByIndex(int from, int to);

    // The way into a cell: all neighbours whose gravity leads there, the straight ones first, and the one that feeds
    // it directly, or -1.
    bool CanSlideTo(int from, int to) const;
    const std::vector<int>& GetAdjacentSlidableIndice(int cell) const;  // empty off the board
    const std::vector<int>& GetIndiceSlidableTo(int cell);              // makes the tables if they are missing
    int GetSlidableIndexDirectly(int cell) const;

    // Puts cells that are removed together in order: those that others wait for come first.
    void Sort(std::vector<int>& cells) const;

private:
    struct Walk {
        int steps, end;
    };
    static constexpr int LONGEST_WALK = 99;  // gravity can lead in a ring

    void InitTable(bool everyNeighbour = false);
    int FindDirectSource(int cell) const;
    bool IsBefore(int lhs, int rhs, const std::vector<int>& cells) const;
    int CountWaitingFor(int cell, const std::vector<int>& cells) const;
    Walk GetNearestCradleDistance(int cell) const;

    std::vector<int> _gravityList;  // by cell
    std::vector<std::vector<int>> _adjacentSlidableIndice;
    std::vector<int> _directTable;
};
