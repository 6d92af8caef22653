#include "puzzle/obstacles/weather/WeatherManager.h"

#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/weather/RainController.h"
#include "puzzle/obstacles/weather/WeatherEffector.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"

static const WeatherData& Weather() { return StageDataManager::it().stageData.weatherData; }

WeatherManager::WeatherManager() = default;
WeatherManager::~WeatherManager() = default;

void WeatherManager::Init() {
    Clear();
    if (Weather().HasRainyTurn()) _rainController = std::make_unique<RainController>();
    _isWet = Weather().IsRainingFromFirst();
}

void WeatherManager::Clear() {
    if (_rainController) _rainController->Clear();
    _rainController.reset();
    _isProcessing = false;
}

bool WeatherManager::IsRaining() const { return Weather().IsRainingNow(); }
bool WeatherManager::IsWeatherChanging(int turn) const { return Weather().IsChangingWeather(turn); }

// The board is compared with the forecast, since added turns and fast moves can leap over the turn of a change.
bool WeatherManager::Process() {
    if (!_rainController) return false;
    if (IsRaining() != _isWet) {
        _isWet = !_isWet;
        _isProcessing = true;
        _rainController->Process(_isWet);
        return true;
    }
    const int nextTurn = InGameController::Instance().TurnCounter()->RemainTurn() - 1;
    WeatherEffector* effector = LayerManager::it().EffectLayer()->WeatherEffector();
    if (effector && Weather().IsRainStartingTurn(nextTurn)) effector->DisplayThunderEffect();
    return false;
}

void WeatherManager::OnWeatherChanged() {
    _isProcessing = false;
    GravityManager::it().UpdateTable();
    BlockStableJudgeManager::it().Look();
    const auto matches = BlockBoardManager::it().GetMatchedBlockInfos(-1, -1);
    if (matches.empty()) BlockSlidingManager::it().SlideAllBlocks();
    else BlockRemovalManager::it().RemoveMatchedBlockInfos(matches);
}
