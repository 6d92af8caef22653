#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class BabyBlockDstEffect;
class WarpObject;

// What stands in front of the blocks: the ends of warps, and the places where baby blocks want to go.
class ForeObjectLayer : public QORBehaviour {
public:
    void Init();
    void Clear();
    void DisplayWarpEffect(int entrance, int entranceDirection, int exit, int exitDirection);

private:
    void InitBabyBlockDstEffects();
    void CreateBabyBlockDstEffectAt(int cell);
    void InitWarps();
    void CreateWarpAt(int index, int direction, bool isSrcWarp);
    void DisplayWarpEffect(int index, int direction);

    std::vector<Ref<BabyBlockDstEffect>> _babyBlockDstEffects;
    std::vector<Ref<WarpObject>> _warps;  // several may stand at one place
};
