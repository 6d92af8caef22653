#pragma once

// Clouds, thunder and rain over the board.
class WeatherEffector {
public:
    void Init() {}
    void Clear() {}
    void DisplayCloudEffect() {}
    void DisplayStartRainEffect() {}
};
