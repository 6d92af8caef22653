#pragma once

// Clouds, thunder and rain over the board.
// Not built: rain
class WeatherEffector {
public:
    void Init() {}
    void Clear() {}
    void DisplayCloudEffect() {}
    void DisplayStartRainEffect() {}
};
