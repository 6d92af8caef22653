#pragma once

#include "engine/Single.h"

// The rain of a stage, which comes and goes with the turns.
// Not built: rain
class WeatherManager {
public:
    static WeatherManager& it() { return Single<WeatherManager>(); }

    void Init() {}
    void Clear() {}

    bool IsRaining() const { return false; }
    bool IsWeatherChanging(int /*remainingTurn*/, bool /*isForced*/ = false) const { return false; }
    bool Process() { return false; }  // true when it changes now: the board then has to settle again
};
