#pragma once

#include <vector>

#include "engine/objects/Object.h"

class PigeonBlock;

// The pigeons of a stage. When the last of their bosses has left, the others follow.
class PigeonBlockController {
public:
    void Init() {}
    void Clear();

    void AddPigeonBlock(PigeonBlock& pigeon);
    void RemoveBoss(PigeonBlock& boss);

private:
    static bool IsBoss(int type);
    void RemoveAllNormalPigeons();

    std::vector<Ref<PigeonBlock>> _bossPigeons;
    std::vector<Ref<PigeonBlock>> _normalPigeons;  // also holds the pigeons that have left
};
