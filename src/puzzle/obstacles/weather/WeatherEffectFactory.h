#pragma once

class Transform;

// Makes and keeps clouds and rain.
// Not built: rain
class WeatherEffectFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
