#include "stage/InGameInitialMotionHandler.h"

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/RandomUtil.h"
#include "core/WaitForSignal.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "events/burrito/InGameBurritoController.h"
#include "events/hero/Hero.h"
#include "events/high_level/InGameVivErediWinBonusEffect.h"
#include "events/punch/InGameSmashHandTobbleInitial.h"
#include "events/punch/Punch.h"
#include "events/quillon/InGameQuillonController.h"
#include "events/quillon/InGameQuillonCutScene.h"
#include "events/quillon/Quillon.h"
#include "events/taro/Taro.h"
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
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"
#include "tools/TestManager.h"

void InGameInitialMotionHandler::Init(Component& parent) { _parent = &parent; }

void InGameInitialMotionHandler::Clear() {
    _step.Stop();
    if (_environmentObject) GameObject::Destroy(_environmentObject->gameObject);
    if (_vivErediObject) {
        _vivErediObject->Clear();
        GameObject::Destroy(_vivErediObject->gameObject);
    }
    GameObject::Destroy(_passingObject);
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
    co_await Co_DisplayInitialVivErediAxMotion();
    if (_displayedInitialMotionCount == 0) co_await Co_DisplayInitialEnvironmentMotion();
    _currentStep = EStep::NONE;
    if (onShown) onShown();
}

Routine InGameInitialMotionHandler::Co_DisplayFerrowBonusTurnMotion() {
    if (!InGameItemManager::it().IsEquipped(PTEnums::INGAME_FERROW)) co_return;
    const int usual = ExtensionMethod::Get(Statics::Instance().systems, ESystem::FERROW_INGAME_BUFF_TURN, FERROW_TURNS);
    const int turns = EventHelper::Taro::It().GetCountToday(EventHelper::Taro::CardID::FERROW, usual);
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

Routine InGameInitialMotionHandler::Co_DisplayInitialVivErediAxMotion() {
    if (!InGameStarter::IsHighLevel() || InGameDataManager::it().GetWinningStreakCount() < 1) co_return;
    ++_displayedInitialMotionCount;
    if (const auto bonus = InGameVivErediWinBonusEffect::Create()) {
        _passingObject = bonus->gameObject;
        bonus->transform->SetParent(_parent->transform);
        bonus->transform->SetLocalPosition(
            {GameConfig::RESOLUTION_WIDTH / 2.f, GameConfig::RESOLUTION_HEIGHT / 2.f, 0});
        bonus->Show();
        SoundManager::Instance().PlaySFX("Mission_Block_Complete");
        co_await Seconds(WIN_BONUS_TIME);
        GameObject::Destroy(_passingObject);
    }
    co_await Co_LetQuenbyAct(InGameVivErediQuenbyObject::EAction::axe);
}

Routine InGameInitialMotionHandler::Co_LetQuenbyAct(InGameVivErediQuenbyObject::EAction action) {
    if (!_vivErediObject) _vivErediObject = InGameVivErediQuenbyObject::Create();
    _vivErediObject->Init();
    WaitForSignal shown;
    float secondsLeft = 0;
    _vivErediObject->Show(action, [shown, &secondsLeft](float seconds) {
        secondsLeft = seconds;
        shown.Signal();
    });
    co_await shown.Wait();
    co_await Seconds(secondsLeft);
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
        co_await Co_DisplayInitialQuillonMotion();
        co_await Co_DisplayInitialSmashHandsMotion();
        co_await Co_DisplayInitialPizzaDronMotion();
        co_await Co_DisplayInitialChamsTobbleMotion();
        DisplayInfinitySpecialBlockMotion();
    }
    if (_doubleBombGaugeMotionRequired) co_await Co_DisplayDoubleBombGaugeAppearMotion();
    _currentStep = EStep::NONE;
    if (onShown) onShown();
}

Routine InGameInitialMotionHandler::Co_DisplayInitialQuillonMotion() {
    InGameEventManager& events = InGameEventManager::it();
    if (!events.IsNooklingsQuillonActive()) co_return;
    DisplayQuillonCutScene();
    SoundManager::Instance().PlaySFX("Quillon_Robotnooklings_start");
    LayerManager::it().EnvironmentLayer()->DisplayBgMotion("in", false);
    co_await Seconds(QUILLON_TIME);
    if (events.QuillonRangeData() && events.HasInitialQuillonBlock())
        co_await events.QuillonController()->Co_DoQuillon();
    if (events.BurritoRangeData() && events.HasInitialBurritoBlock())
        co_await events.BurritoController()->Co_DoBurrito();
}

void InGameInitialMotionHandler::DisplayQuillonCutScene() {
    if (!CutSceneActiveRequired()) return;
    const auto plan = BundleAsset<Template>("quillon", "InGameQuillonCutScene");
    if (!plan) return;
    const auto scene =
        plan->Instantiate<InGameQuillonCutScene>(LayerManager::it().EffectLayer()->CanvasEffectLayer().Get());
    scene->transform->SetLocalPosition({});
    scene->Show([scene] { GameObject::Destroy(scene->gameObject); });
    SetCutSceneLocalData();
}

bool InGameInitialMotionHandler::CutSceneActiveRequired() {
    const auto last =
        LocalDataManager::Instance().GetUserData<std::string>(ELOCAL_DATA_KEY::QUILLON_INGAME_CUT_SCENE_ACTIVE);
    if (last.empty()) return true;
    const auto parts = Text::Split(last, ':');
    const auto runs = EventHelper::Quillon::It().Get(true, false);
    if (parts.size() != 2 || runs.empty()) return false;
    return ExtensionMethod::IntValue(parts[0]) != runs.front()->subevent_id ||
           ExtensionMethod::IntValue(parts[1]) != MissionManager::it().TrimmedStageId();
}

void InGameInitialMotionHandler::SetCutSceneLocalData() {
    const auto runs = EventHelper::Quillon::It().Get(true, false);
    if (runs.empty()) return;
    LocalDataManager::Instance().SetUserData<std::string>(
        ELOCAL_DATA_KEY::QUILLON_INGAME_CUT_SCENE_ACTIVE,
        Text::Format("{0}:{1}", runs.front()->subevent_id, MissionManager::it().TrimmedStageId()), true);
}

Routine InGameInitialMotionHandler::Co_DisplayInitialSmashHandsMotion() {
    const int level = GetSmashHandLevel();
    if (level < 1) co_return;
    BlockBoardManager::it().HintFinder().ClearHint();
    LayerManager::it().EffectLayer()->StopHint();
    const auto tobble = InGameSmashHandTobbleInitial::Create();
    _passingObject = tobble->gameObject;
    tobble->Init();
    WaitForSignal shown;
    tobble->Show(level, shown);
    co_await shown.Wait();
    GameObject::Destroy(_passingObject);
}

int InGameInitialMotionHandler::GetSmashHandLevel() const {
    const bool isTested = GameConfig::INGAME_MAP_EDITOR || GameConfig::INGAME_TESTER;
    if (isTested && TestManager::it().IsActiveEvent(EventHelper::Punch::EVENT_ID)) return TESTED_SMASH_HAND_LEVEL;
    return EventHelper::Punch::It().PowerNow();
}

Routine InGameInitialMotionHandler::Co_DisplayInitialPizzaDronMotion() {
    if (!InGameEventManager::it().IsPizzaEventRunning()) co_return;
    while (BlockStableJudgeManager::it().CheckStable(true) != EBlockStableJudgeResult::STABLE) co_await NextFrame();
    co_await Co_LetQuenbyAct(InGameVivErediQuenbyObject::EAction::pizza);
}

Routine InGameInitialMotionHandler::Co_DisplayInitialChamsTobbleMotion() {
    if (!InGameEventManager::it().IsRunningEvent(EventHelper::Hero::EVENT_ID)) co_return;
    InGameEventManager::it().ShowChamsTobble();
    co_await Seconds(HERO_TIME);
}

void InGameInitialMotionHandler::DisplayInfinitySpecialBlockMotion() {
    InfinityItemChecker& items = *ServerModel::Instance().InfinityItemChecker;
    std::vector<int> types = items.GetInfinitySpecialBlockTypes(items.GetActiveSpecialBlockItems());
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
