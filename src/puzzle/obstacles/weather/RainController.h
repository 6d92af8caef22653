#pragma once

#include "core/routines/DelayedCall.h"

// Carries out a change of the weather: the rain begins or ends, and waterways and gullies follow. The weather manager
// hears when all of it is over.
class RainController {
public:
    void Process(bool isStartingToRain);
    void Clear() { _wait.Stop(); }

private:
    static constexpr float SECONDS_WITHOUT_WATER = 0.5f;  // a change on a stage where only the sky shows it

    static void ChangeBackgroundImage(bool isStartingToRain);

    DelayedCallObject _wait;
};
