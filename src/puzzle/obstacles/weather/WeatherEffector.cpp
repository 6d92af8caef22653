#include "puzzle/obstacles/weather/WeatherEffector.h"

#include <utility>

#include "core/GameConfig.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/effects/AnimationObject.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

static const bool loadsWeather =
    StageSheets::Add("weather", [](const StageData& stage) { return stage.weatherData.HasRainyTurn(); });

void WeatherEffector::Init() {
    _isRaining = false;
    CreateAnimationObject(EWeatherEffectType::CLOUD, _cloudEffect);
    CreateAnimationObject(EWeatherEffectType::THUNDER, _thunderEffect);
    CreateAnimationObject(EWeatherEffectType::RAIN, _rainEffect);
}

void WeatherEffector::CreateAnimationObject(EWeatherEffectType type, Ref<AnimationObject>& effect) {
    if (!effect) effect = InGameObjectPoolManager::it().WeatherEffectFactory().GetEffect(type);
    if (!effect) return;
    effect->transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    effect->transform->SetLocalPosition(
        {GameConfig::RESOLUTION_WIDTH * 0.5f, GameConfig::RESOLUTION_HEIGHT * 0.5f, DEPTH});
    effect->Stop(true);
}

void WeatherEffector::Clear() {
    Release(EWeatherEffectType::CLOUD, _cloudEffect);
    Release(EWeatherEffectType::THUNDER, _thunderEffect);
    Release(EWeatherEffectType::RAIN, _rainEffect);
    if (std::exchange(_isRaining, false)) SoundManager::Instance().StopSFX(RAIN_SOUND);
}

void WeatherEffector::Release(EWeatherEffectType type, Ref<AnimationObject>& effect) {
    const Ref<AnimationObject> released = std::exchange(effect, nullptr);
    if (!released) return;
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(released->gameObject);
    released->Stop(true);
    InGameObjectPoolManager::it().WeatherEffectFactory().PushEffect(type, released);
}

void WeatherEffector::DisplayCloudEffect() {
    if (_cloudEffect) _cloudEffect->Play("FX1_weather_cloud1_loop1");
}

void WeatherEffector::DisplayThunderEffect() {
    if (!_thunderEffect) return;
    SoundManager::Instance().PlaySFX("Ambi_Thunderclap");
    _thunderEffect->Play("FX1_weather_light1", [effect = _thunderEffect] { effect->Stop(true); });
}

void WeatherEffector::DisplayStartRainEffect() {
    if (!_rainEffect) return;
    _isRaining = true;
    _rainEffect->Play("FX1_weather_rain1_loop1");
    SoundManager::Instance().PlaySFX(RAIN_SOUND);
}

void WeatherEffector::DisplayStopRainEffect() {
    if (!_rainEffect) return;
    _isRaining = false;
    _rainEffect->Play("FX1_weather_rain1_close1", [effect = _rainEffect] { effect->Stop(true); });
    SoundManager::Instance().StopSFX(RAIN_SOUND);
}
