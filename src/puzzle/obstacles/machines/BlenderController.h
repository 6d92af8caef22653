#pragma once

#include <vector>

#include "engine/objects/Object.h"

class BlenderBlock;

// The blenders of a stage. A cell whose block one of them is about to take is not stable, so no other takes it too.
class BlenderController {
public:
    void Init() { _blenderBlocks.clear(); }
    void Clear();  // the blenders go back to their pool

    void AddBlock(BlenderBlock& blender);
    bool IsBlenderCurrentTarget(int cell) const;

private:
    std::vector<Ref<BlenderBlock>> _blenderBlocks;
};
