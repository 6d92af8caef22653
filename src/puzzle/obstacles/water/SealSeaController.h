#pragma once

#include <vector>

#include "engine/objects/Object.h"

class BoardTile;

// The sea of a stage. It spreads over the shoreline, and seals live in it.
// Not built: sea and seals
class SealSeaController {
public:
    void Init(const std::vector<Ref<BoardTile>>& /*tiles*/) {}
    void Clear() {}
    void AttackAt(int /*cell*/, float /*delay*/ = 0) {}
};
