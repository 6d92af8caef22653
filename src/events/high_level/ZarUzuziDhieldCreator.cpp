#include "events/high_level/ZarUzuziDhieldCreator.h"

#include <utility>

#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "events/high_level/ZarUzuziDhield.h"
#include "events/high_level/ZarUzuziDhieldTargeter.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"

COMPONENT(ZarUzuziDhieldCreator);

void ZarUzuziDhieldCreator::Init(std::vector<int> activeTurns, std::vector<int> shieldCounts,
                                 OnShieldAdded onShieldAdded) {
    _activeTurns = std::move(activeTurns);
    _shieldCountByTurn = std::move(shieldCounts);
    _onShieldAdded = std::move(onShieldAdded);
    _activeCount = 0;
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
}

void ZarUzuziDhieldCreator::Clear() {
    _activeCount = 0;
    ObserverManager::it().RemoveEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
    StopAllRoutines();
    GameObject::Destroy(_gust);
}

void ZarUzuziDhieldCreator::ReceiveEvent(EObserverEventKey key, const Parameters& parameters) {
    if (key != EObserverEventKey::INGAME_TURN_UPDATE || !parameters.Has("used") || _activeTurns.empty()) return;
    if (parameters.Get<int>("used") < _activeTurns.front()) return;
    _activeTurns.erase(_activeTurns.begin());
    Process();
}

void ZarUzuziDhieldCreator::Process() { StartRoutine(Co_Process()); }

int ZarUzuziDhieldCreator::GetCurrentShieldCount() const {
    return size_t(_activeCount) < _shieldCountByTurn.size() ? _shieldCountByTurn[size_t(_activeCount)]
                                                            : COUNT_WITHOUT_DATA;
}

Routine ZarUzuziDhieldCreator::Co_Process() {
    ShowGust();
    co_await Seconds(SECONDS_OF_GUST);
    if (InGameController::Instance().Flow()->IsLastpang()) co_return;  // the stage is won meanwhile

    const auto cells = ZarUzuziDhieldTargeter().GetTargetByDiagonalSort(GetCurrentShieldCount());
    ++_activeCount;
    SoundManager::Instance().PlaySFX("Object_Shield_Create");
    for (const auto& [distance, ring] : cells) {
        for (const int cell : ring)
            if (ZarUzuziDhieldTargeter::CheckTargetValid(cell)) CreateShieldAt(cell);
        co_await Seconds(SECONDS_BETWEEN_SHIELDS);
    }
    BlockStableJudgeManager::it().Look();  // they may have taken the player's last move
}

void ZarUzuziDhieldCreator::ShowGust() {
    LayerManager::it().EnvironmentLayer()->DisplayBgMotion("shot_1", false);
    SoundManager::Instance().PlaySFX("Object_Shield_Wave");
    GameObject::Destroy(_gust);
    const Ref<Template> plan = Template::Load(GUST_PATH);
    if (!plan) return;
    _gust = plan->Instantiate(LayerManager::it().EffectLayer()->transform);
    _gust->GetComponent<Animator>()->Play("blow");
}

void ZarUzuziDhieldCreator::CreateShieldAt(int cell) {
    const Ref<ZarUzuziDhield> shield = InGameObjectPoolManager::it().ObstacleFactory().GetZarUzuziDhield();
    if (!shield) return;
    shield->gameObject->SetActive(true);
    shield->transform->SetParent(LayerManager::it().ObstacleLayer()->transform, Transform::EKeep::LOCAL);
    shield->transform->SetLocalPosition({Coordinate::ToBlockPosition(cell), 0});
    shield->Init(cell);
    _onShieldAdded(shield);
}
