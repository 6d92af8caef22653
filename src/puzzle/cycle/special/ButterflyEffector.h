#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class EffectAnimation;
class Transform;

// The links of a rainbow: a butterfly flies to every block that it takes, and the block trembles until it goes.
class ButterflyEffector : public Object {
public:
    void Init(Ref<Transform> container);
    void Clear();

    void PrepareRainbowLinkEffect(int srcIndex);  // before its links
    void DisplayRainbowLinkEffect(int srcIndex, int dstIndex);
    void ClearRainbowAnimation(int srcIndex);  // its blocks go now

private:
    struct Rainbow {
        int srcIndex;
        std::vector<Ref<EffectAnimation>> shocks;
    };
    Routine Co_DisplayRainbowLinkEffect(int srcIndex, int dstIndex);
    void DisplayShock(int srcIndex, Vector2 position);
    Rainbow* Find(int srcIndex);
    static void ClearAnimations(Rainbow& rainbow);

    Ref<Transform> _container;
    std::vector<Rainbow> _rainbows;  // the rainbows that are firing now
};
