#pragma once

#include <array>

#include "engine/objects/Object.h"

class AnimationObject;
class Transform;

enum class EWeatherEffectType { CLOUD, THUNDER, RAIN };

// Makes clouds, lightning and rain, and keeps one of each between stages.
class WeatherEffectFactory {
public:
    void Init(Transform& container);
    Ref<AnimationObject> GetEffect(EWeatherEffectType type);
    void PushEffect(EWeatherEffectType type, Ref<AnimationObject> effect);
    void ReleasePool();

private:
    Ref<Transform> _container;
    std::array<Ref<AnimationObject>, 3> _singleEffects;  // by type
};
