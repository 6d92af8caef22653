#include "puzzle/obstacles/weather/WeatherEffectFactory.h"

#include <utility>

#include "engine/templates/Template.h"
#include "puzzle/blocks/effects/AnimationObject.h"

void WeatherEffectFactory::Init(Transform& container) { _container = &container; }

Ref<AnimationObject> WeatherEffectFactory::GetEffect(EWeatherEffectType type) {
    static constexpr const char* PREFAB_PATHS[] = {"Prefabs/Effects/InGame/Weather/FX1_weather1/FX1_weather_cloud1",
                                                   "Prefabs/Effects/InGame/Weather/FX1_weather1/FX1_weather_light1",
                                                   "Prefabs/Effects/InGame/Weather/FX1_weather1/FX1_weather_rain1"};
    if (const Ref<AnimationObject> kept = std::exchange(_singleEffects[size_t(type)], nullptr)) return kept;
    const Ref<Template> plan = Template::Load(PREFAB_PATHS[size_t(type)]);
    return plan ? plan->Instantiate<AnimationObject>(_container.Get()) : nullptr;
}

void WeatherEffectFactory::PushEffect(EWeatherEffectType type, Ref<AnimationObject> effect) {
    effect->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    _singleEffects[size_t(type)] = effect;
}

void WeatherEffectFactory::ReleasePool() {
    for (const Ref<AnimationObject>& effect : _singleEffects)
        if (effect) GameObject::Destroy(effect->gameObject);
}
