#pragma once

#include <string>

// One of several animations, of which a figure plays one at random: as often as its rate says among those of all.
struct AnimationRateData {
    int rate;
    std::string animationName;
    std::string sfxName;  // a sound that goes with it, or ""
};
