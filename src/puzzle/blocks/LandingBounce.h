#pragma once

#include <array>

#include "engine/motion/Curve.h"
#include "engine/objects/Routine.h"

class Transform;

// The bounce of a landed block: it dips, rebounds and comes to rest. One that came down a slope swings instead.
class LandingBounce {
public:
    explicit LandingBounce(const std::array<float, 4>& heights);  // the heights of its four turning points, in units

    // Moves the picture within its block, from the next frame on. The bounce has to outlive the motion.
    static Routine Co_Play(const LandingBounce* bounce, Ref<Transform> picture, int direction);
    static void Rest(Transform& picture);

private:
    void Show(Transform& picture, int direction, float moment) const;

    Curve _offset;  // units, or degrees of the swing
};
