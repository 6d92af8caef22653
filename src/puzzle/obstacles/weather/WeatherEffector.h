#pragma once

#include "puzzle/obstacles/weather/WeatherEffectFactory.h"

// Clouds, thunder and rain over the board.
class WeatherEffector {
public:
    void Init();  // at each start of a stage
    void Clear();

    void DisplayCloudEffect();
    void DisplayThunderEffect();
    void DisplayStartRainEffect();
    void DisplayStopRainEffect();

private:
    static constexpr float DEPTH = 250;  // behind the other effects, in front of the board
    static constexpr const char* RAIN_SOUND = "Ambi_Rain_Ingame";

    static void CreateAnimationObject(EWeatherEffectType type, Ref<AnimationObject>& effect);
    static void Release(EWeatherEffectType type, Ref<AnimationObject>& effect);

    Ref<AnimationObject> _cloudEffect, _thunderEffect, _rainEffect;
    bool _isRaining = false;
};
