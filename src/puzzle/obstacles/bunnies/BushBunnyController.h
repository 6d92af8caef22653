#pragma once

#include "engine/objects/Object.h"

class BushBunnyObject;
struct BushBunnyData;

// The bunnies of a stage: they hide under bushes, come out, and want to be caught.
// Not built: bunnies
class BushBunnyController {
public:
    void Init(const BushBunnyData& /*data*/) {}
    void Clear() {}

    bool HasBunnyAt(int /*cell*/) const { return false; }
    Ref<BushBunnyObject> GetBunnyAt(int /*cell*/) const { return nullptr; }
    void MakeBunnyAppearAt(int /*cell*/) {}
    void SetAppearTurn(int /*cell*/) {}
    void CatchBunny(int /*cell*/) {}
};
