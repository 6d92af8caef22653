#pragma once

#include <vector>

#include "puzzle/obstacles/ObstacleController.h"

// Chooses the cells for the cheese balls of all machines of a stage, and keeps them free until the balls have landed.
class CheeseBallController : public ObstacleController {
public:
    using Cells = std::vector<int>;

    static int DrawCount();  // of the balls in a tub

    void Clear() override { _reserved = _creatingIndice = {}; }
    bool IsStableAt(int cell) const override { return !IsIndexOnCreatingList(cell); }

    Cells GetTargetList(const Cells& nominees);  // picks and reserves up to three of the nominees
    Cells GetRandomList() const;                 // two or three cells of the whole board, as nominees
    Cells GetRandomList(int cell) const;         // returns this cell when no other will do

    // Cells to which a ball is flying are not stable.
    void AddCreatingList(const Cells& cells);
    void RemoveCreatingList(int cell);  // its reservation ends too
    bool IsIndexOnCreatingList(int cell) const;

private:
    static constexpr int MIN_CHEESE_BALL_COUNT = 2, MAX_CHEESE_BALL_COUNT = 3;

    Cells _reserved, _creatingIndice;
};
