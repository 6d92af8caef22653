#include "events/high_level/InGameZarUzuziDhieldController.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "core/GameConfig.h"
#include "core/lists/StringHelper.h"
#include "data/statics/Setting.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/ZarUzuziDhield.h"
#include "events/high_level/ZarUzuziDhieldCreator.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "stage/InGameStarter.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "tools/TestManager.h"

std::unique_ptr<InGameZarUzuziDhieldController> InGameZarUzuziDhieldController::OfThisStage() {
    const bool isTested = GameConfig::IsTester() && TestManager::it().IsActiveEvent(EventHelper::HighLevel::EVENT_ID);
    if (EveryoneTubeManager::it().IsPlaying() || (!InGameStarter::IsHighLevel() && !isTested)) return nullptr;
    auto controller = std::make_unique<InGameZarUzuziDhieldController>();
    controller->Init();
    return controller;
}

// When and how many shields come over the night shift's board
static constexpr Setting INGAME_VIVEREDI_SHIELD_DATA{
    "ingame_viveredi_shield_data",
    R"({"active_turn":"5, 7, 10","shield_count_percent":"20, 30, 50","min":7,"max":25,"delta_count":1})"};

void InGameZarUzuziDhieldController::Init() {
    const Json data = Json::Parse(INGAME_VIVEREDI_SHIELD_DATA());
    if (!data) return;
    const auto listOf = [&data](const char* key, const char* otherwise) {
        return StringHelper::StringToList(data.Has(key) ? data[key].AsText() : otherwise, ',')
            .value_or(std::vector<int>());
    };
    const auto numberOf = [&data](const char* key, int otherwise) {
        return data.Has(key) ? data[key].AsInt() : otherwise;
    };
    _minShieldCount = numberOf("min", 7);
    _maxShieldCount = numberOf("max", 25);
    _shieldDeltaCount = numberOf("delta_count", 1);
    InGameDataManager::it().UpdateWinCountValidation();
    _winCount = InGameDataManager::it().GetWinningStreakCount();

    _creator = GameObject::Create("ZarUzuziDhieldCreator")->AddComponent<ZarUzuziDhieldCreator>();
    _creator->Init(listOf("active_turn", "10"),
                   GetShieldCountByTurn(GetZarUzuziDhieldCount(), listOf("shield_count_percent", "100")),
                   [this](Ref<ZarUzuziDhield> shield) { OnShieldCreated(shield); });
    InGameObjectPoolManager::it().ObstacleFactory().PreloadZarUzuziDhields(GetZarUzuziDhieldCount());
}

void InGameZarUzuziDhieldController::Clear() {
    ObstacleFactory& factory = InGameObjectPoolManager::it().ObstacleFactory();
    for (const auto& shield : std::exchange(_shields, {})) factory.PushZarUzuziDhield(shield);
    for (const auto& shield : std::exchange(_brokenShields, {}))
        if (shield && shield->Index() >= 0) factory.PushZarUzuziDhield(shield);
    if (!_creator) return;
    _creator->Clear();
    GameObject::Destroy(_creator->gameObject);
}

int InGameZarUzuziDhieldController::GetZarUzuziDhieldCount() const {
    if (_winCount < 1) return _minShieldCount;
    return std::min(_maxShieldCount, _minShieldCount + _winCount * _shieldDeltaCount);
}

// The last wave has what the others leave over. Each has one at least.
std::vector<int> InGameZarUzuziDhieldController::GetShieldCountByTurn(int allCount,
                                                                      const std::vector<int>& percentages) {
    if (percentages.empty()) return {allCount};
    std::vector<int> waves;
    for (size_t i = 0; i + 1 < percentages.size(); ++i) {
        const int count = allCount * percentages[i] / 100;
        waves.push_back(count == 0 ? 1 : count);
    }
    const int left = allCount - std::accumulate(waves.begin(), waves.end(), 0);
    waves.push_back(left == 0 ? 1 : left);
    return waves;
}

void InGameZarUzuziDhieldController::OnShieldCreated(Ref<ZarUzuziDhield> shield) {
    _shields.push_back(shield);
    std::erase(_brokenShields, shield);
}

Ref<ZarUzuziDhield> InGameZarUzuziDhieldController::GetShieldAt(int cell) const {
    for (const auto& shield : _shields)
        if (shield->Index() == cell) return shield;
    return nullptr;
}

void InGameZarUzuziDhieldController::AttackAt(int cell) {
    const Ref<ZarUzuziDhield> shield = GetShieldAt(cell);
    if (!shield) return;
    std::erase(_shields, shield);
    _brokenShields.push_back(shield);
    shield->Remove();
}
