#pragma once

#include <vector>

#include "puzzle/obstacles/ObstacleController.h"

class BlenderBlock;

// The blenders of a stage. A cell whose block one of them is about to take is not stable, so no other takes it too.
class BlenderController : public ObstacleController {
public:
    void Clear() override;  // the blenders go back to their pool
    bool IsStableAt(int cell) const override { return !IsBlenderCurrentTarget(cell); }

    void AddBlock(BlenderBlock& blender);
    bool IsBlenderCurrentTarget(int cell) const;

private:
    std::vector<Ref<BlenderBlock>> _blenderBlocks;
};
