/*
 * Starts the sky effect and the water changes together, and tells the weather manager once the
 * water is done. The painters aren't told whether rain begins or ends; the flag steers only the
 * sky.
 */
#include "puzzle/obstacles/weather/RainController.h"

#include "core/GameConfig.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/water/GullyPainter.h"
#include "puzzle/obstacles/water/WaterCountdown.h"
#include "puzzle/obstacles/water/WaterwayPainter.h"
#include "puzzle/obstacles/weather/WeatherEffector.h"
#include "puzzle/obstacles/weather/WeatherManager.h"

void RainController::Process(bool isStartingToRain) {
    ChangeBackgroundImage(isStartingToRain);
    const auto onChanged = [] { WeatherManager::it().OnWeatherChanged(); };
    WaterwayPainter* waterways = LayerManager::it().BoardLayer()->WaterwayPainter();
    GullyPainter* gullies = LayerManager::it().BoardLayer()->GullyPainter();
    if (!waterways && !gullies) {
        // With neither painter there is no water effect to wait for, so a timer reports instead.
        // It is kept so that Clear can stop it.
        _wait = DelayedCall::Instance().Call(SECONDS_WITHOUT_WATER, onChanged);
        return;
    }
    // The count has to match the painters called below, as each answers once.
    const auto onProccessed = WaterCountdown(waterways && gullies ? 2 : 1, onChanged);
    if (waterways) waterways->DrawWaterway(onProccessed);
    if (gullies) gullies->FillGully(onProccessed);
}

void RainController::ChangeBackgroundImage(bool isStartingToRain) {
    WeatherEffector* effector = LayerManager::it().EffectLayer()->WeatherEffector();
    if (!effector || GameConfig::INGAME_MAP_EDITOR) return;
    if (isStartingToRain) effector->DisplayStartRainEffect();
    else effector->DisplayStopRainEffect();
}
