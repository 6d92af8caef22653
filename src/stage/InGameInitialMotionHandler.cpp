#include "stage/InGameInitialMotionHandler.h"

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "core/lists/RandomUtil.h"
#include "core/routines/WaitForSignal.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/statics/Setting.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/background/EnvironmentCharactorEffector.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameUI.h"
#include "stage/events/InGameEventManager.h"
#include "stage/events/InGameSupportBlockTargeter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/effects/InGameItemEffector.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"
#include "tools/TestManager.h"

void InGameInitialMotionHandler::Init(Component& parent) { _parent = &parent; }

void InGameInitialMotionHandler::Clear() {
    _step.Stop();
    if (_environmentObject) GameObject::Destroy(_environmentObject->gameObject);
    for (const auto& object : std::exchange(_objects, {})) GameObject::Destroy(object);
    _currentStep = EStep::NONE;
    _doubleBombGaugeMotionRequired = false;
}

// The first step

void InGameInitialMotionHandler::ShowFirstStep(std::function<void()> onShown) {
    _currentStep = EStep::FIRST;
    _displayedInitialMotionCount = 0;
    // A step without motions ends at once, and its callback may have begun the second one by then.
    if (const RoutineHandle step = _parent->StartRoutine(Co_DisplayInitialMotion(std::move(onShown)))) _step = step;
}

Routine InGameInitialMotionHandler::Co_DisplayInitialMotion(std::function<void()> onShown) {
    co_await Co_DisplayFerrowBonusTurnMotion();
    co_await Co_DisplayInitialItemMotion();
    for (auto* event : EventHelper::EventsInOrder(&EventHelper::EventFacts::atOpening))
        co_await event->Co_OpenStage(this);
    if (_displayedInitialMotionCount == 0) co_await Co_DisplayInitialEnvironmentMotion();
    _currentStep = EStep::NONE;
    if (onShown) onShown();
}

static constexpr Setting FERROW_INGAME_BUFF_TURN{"ferrow_ingame_buff_turn", 2};  // the moves that Ferrow adds

Routine InGameInitialMotionHandler::Co_DisplayFerrowBonusTurnMotion() {
    if (!InGameItemManager::it().IsEquipped(PTEnums::INGAME_FERROW)) co_return;
    const int usual = FERROW_INGAME_BUFF_TURN();
    const int turns = EventHelper::BoosterCount(PTEnums::INGAME_FERROW, usual);
    WaitForSignal added;
    InGameItemManager::it().Effector()->DisplayFerrow(turns, added);
    co_await added.Wait();
}

Routine InGameInitialMotionHandler::Co_DisplayInitialItemMotion() {
    if (!InGameItemManager::it().HasEquippedPassiveItem()) co_return;
    ++_displayedInitialMotionCount;
    WaitForSignal placed;
    InGameItemManager::it().SetEquippedPassiveItem(placed);
    co_await placed.Wait();
    BlockBoardManager::it().RefreshHint();
}

Routine InGameInitialMotionHandler::Co_DisplayInitialEnvironmentMotion() {
    if (EveryoneTubeManager::it().IsPlaying() || GameConfig::INGAME_MAP_EDITOR) co_return;
    const StageData& stage = StageDataManager::it().stageData;
    const bool isRainy = stage.weatherData.HasRainyTurn();
    if (!isRainy && !stage.gravityEffectData.HasEffectData()) co_return;
    SoundManager::Instance().PlaySFX(isRainy ? "Mission_Popup_Rain" : "Mission_Popup_Wind");

    const Ref<Template> plan = Template::Load(EnvironmentCharactorEffector::PREFAB_PATH);
    if (!plan) co_return;
    ++_displayedInitialMotionCount;
    _environmentObject = plan->Instantiate<EnvironmentCharactorEffector>();
    _environmentObject->Init();
    WaitForSignal shown;
    _environmentObject->Play(isRainy ? "rain1" : "wind1", shown);
    co_await shown.Wait();
}

// The second step

void InGameInitialMotionHandler::ShowSecondStep(std::function<void()> onShown) {
    _currentStep = EStep::SECOND;
    _step = _parent->StartRoutine(Co_DisplaySecondStepMotion(std::move(onShown)));
}

Routine InGameInitialMotionHandler::Co_DisplaySecondStepMotion(std::function<void()> onShown) {
    co_await NextFrame();
    co_await NextFrame();
    if (!EveryoneTubeManager::it().IsPlaying()) {
        for (auto* event : EventHelper::EventsInOrder(&EventHelper::EventFacts::atOpening))
            co_await event->Co_EnterStage(this);
        DisplayInfinitySpecialBlockMotion();
    }
    if (_doubleBombGaugeMotionRequired) co_await Co_DisplayDoubleBombGaugeAppearMotion();
    _currentStep = EStep::NONE;
    if (onShown) onShown();
}

void InGameInitialMotionHandler::DisplayInfinitySpecialBlockMotion() {
    InfinityItemChecker& items = *ServerModel::Instance().InfinityItemChecker;
    std::vector<int> types = items.GetInfinitySpecialBlockTypes(Attempt::EndlessGoods());
    if (types.empty()) return;
    const std::vector<int> cells = InGameSupportBlockTargeter().Find(int(types.size()));
    for (const int cell : cells)
        LayerManager::it().BlockLayer()->ChangeBlock(cell, RandomUtil::RemoveOneItemByRandom(types));
    if (cells.empty())
        Log::Error("무제한 특수블록 세팅할 인덱스가 없습니다. : " + Text::From(ServerModel::Instance().currentStage()));
}

Routine InGameInitialMotionHandler::Co_DisplayDoubleBombGaugeAppearMotion() {
    LayerManager::it().InGameUI()->MoveEventBlockGaugeToScene(GAUGE_TIME);
    co_await Seconds(GAUGE_TIME);
}
