#pragma once

#include <memory>

#include "engine/Single.h"

class RainController;

// The rain of a stage, which comes and goes with the turns. Turns are named by how many remain.
class WeatherManager {
public:
    static WeatherManager& it() { return Single<WeatherManager>(); }
    WeatherManager();
    ~WeatherManager();

    void Init();
    void Clear();

    // After each move. True when the weather changes now: the board then has to settle again.
    bool Process();
    bool IsProcessing() const { return _isProcessing; }  // the water is still coming or going
    void OnWeatherChanged();

    bool IsRaining() const;
    bool IsWeatherChanging(int turn) const;

private:
    std::unique_ptr<RainController> _rainController;  // on stages with rain
    bool _isWet = false;                              // what the board shows
    bool _isProcessing = false;
};
