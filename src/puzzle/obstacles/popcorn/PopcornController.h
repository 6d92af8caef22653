#pragma once

#include <vector>

#include "puzzle/obstacles/ObstacleController.h"
#include "puzzle/obstacles/popcorn/PopcornBlock.h"

// Throws the popcorn of all machines of a stage, so that no two pieces head for the same cell.
class PopcornController : public ObstacleController {
public:
    void Clear() override;

    // The callback comes once for each piece: when it has landed, or at once and with none when it found no cell.
    void CreatePopcorn(int machineCell, int count, const PopcornBlock::OnPopcornCreated& onCreated);
    void RemoveFlyingPopcorn(const Ref<PopcornBlock>& popcorn) { std::erase(_flyingPopcorns, popcorn); }
    void OnArrived(int cell) { std::erase(_reservedIndice, cell); }  // a piece has become the cell's block

private:
    std::vector<int> _reservedIndice;
    std::vector<Ref<PopcornBlock>> _flyingPopcorns;
};
