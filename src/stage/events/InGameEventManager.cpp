#include "stage/events/InGameEventManager.h"

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/burrito/Burrito.h"
#include "events/burrito/InGameBurritoController.h"
#include "events/hero/Hero.h"
#include "events/hero/InGameChampsTobbleController.h"
#include "events/levelup/LevelUp.h"
#include "events/pizza/Pizza.h"
#include "events/quillon/InGameQuillonController.h"
#include "events/quillon/Quillon.h"
#include "events/royale/DiradAdizuz.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/Spring.h"
#include "events/taco_racing/InGameSpecialTacoController.h"
#include "events/taco_racing/TacoRacing.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyObject.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "tools/TestManager.h"

using namespace EventHelper;

// Tamsin's help goes by the id of the event that she belongs to.
static constexpr int TAMSIN = LevelUp::EVENT_ID;

InGameEventManager::InGameEventManager() = default;
InGameEventManager::~InGameEventManager() = default;

// Which events act

static bool ActiveEventRequiredForTester(int eventId) {
    return GameConfig::IsTester() && TestManager::it().IsActiveEvent(eventId);
}

template <class Controller> static Owned<Controller> MakeReady() {
    auto controller = MakeOwned<Controller>();
    controller->Init();
    return controller;
}

void InGameEventManager::Init() {
    Clear();
    if (EveryoneTubeManager::it().IsPlaying()) return;
    const auto enterIf = [this](int eventId, bool acts) {
        if (acts) _availableEvents[eventId] = false;
        return acts;
    };
    const auto isTested = ActiveEventRequiredForTester;

    enterIf(TAMSIN, ServerModel::Instance().TamsinSupportChecker->IsPlaying());
    if (enterIf(Hero::EVENT_ID, Hero::It().IsGaugeFull() || isTested(Hero::EVENT_ID)))
        _chamsTobbleController = MakeOwned<InGameChampsTobbleController>();
    enterIf(Halloween::EVENT_ID, Halloween::It().IsActive());
    enterIf(Christmas::EVENT_ID, Christmas::It().IsActive());
    enterIf(Spring::EVENT_ID, Spring::It().IsActive());
    enterIf(DiradAdizuz::EVENT_ID, DiradAdizuz::It().IsActive());
    if (enterIf(TacoRacing::EVENT_ID, TacoRacing::It().IsActive() && TacoRacing::It().IsAvailableStage()))
        _specialTaco = MakeReady<InGameSpecialTacoController>();
    enterIf(Pizza::EVENT_ID, Pizza::It().IsActive() || isTested(Pizza::EVENT_ID));
    if (enterIf(Quillon::EVENT_ID,
                (Quillon::It().IsActive() && Quillon::It().IsBatteryUsable()) || isTested(Quillon::EVENT_ID)))
        _quillonController = MakeReady<InGameQuillonController>();
    if (enterIf(Burrito::EVENT_ID,
                (Burrito::It().IsActive() && Burrito::It().IsBurritoBlockActivatable()) || isTested(Burrito::EVENT_ID)))
        _burritoController = MakeReady<InGameBurritoController>();
}

template <class Controller> static void ClearAndDrop(Owned<Controller>& controller) {
    if (controller) controller->Clear();
    controller.reset();
}

// The energies in the air end with their factory.
void InGameEventManager::Clear() {
    _availableEvents.clear();
    ClearAndDrop(_chamsTobbleController);
    ClearAndDrop(_quillonController);
    ClearAndDrop(_burritoController);
    ClearAndDrop(_specialTaco);
}

bool InGameEventManager::IsHalloweenEventRunning() const { return IsRunningEvent(Halloween::EVENT_ID); }
bool InGameEventManager::IsChristmasEventRunning() const { return IsRunningEvent(Christmas::EVENT_ID); }
bool InGameEventManager::IsSpringEventRunning() const { return IsRunningEvent(Spring::EVENT_ID); }
bool InGameEventManager::IsPizzaEventRunning() const { return IsRunningEvent(Pizza::EVENT_ID); }
bool InGameEventManager::IsNooklingsQuillonActive() const { return IsRunningEvent(Quillon::EVENT_ID); }

bool InGameEventManager::IsCreatable(int specialEventBlockType) const {
    const bool isTaco =
        specialEventBlockType == EBlockType::SPECIAL_TACO_V || specialEventBlockType == EBlockType::SPECIAL_TACO_H;
    return isTaco && _specialTaco && _specialTaco->IsCreatable(specialEventBlockType);
}

// The gauge

namespace {

struct GaugeEvent {
    int eventId, blockType;
    GaugeEnergyFactory::EType energy;
    float height;  // of the place in the gauge where its energy arrives
};
constexpr GaugeEvent GAUGE_EVENTS[] = {
    {Halloween::EVENT_ID, EBlockType::SPECIAL_DOUBLE_BOMB_LV_2, GaugeEnergyFactory::HALLOWEEN_BOMB, 40},
    {Christmas::EVENT_ID, EBlockType::SPECIAL_POINT_ATTACKER, GaugeEnergyFactory::CHRISTMAS_BLOCK, 20},
    {Spring::EVENT_ID, EBlockType::SPECIAL_POINT_ATTACKER, GaugeEnergyFactory::SPRING_BLOCK, 20},
};

}  // namespace

static const GaugeEvent* RunningGaugeEvent(const InGameEventManager& events) {
    for (const GaugeEvent& row : GAUGE_EVENTS)
        if (events.IsRunningEvent(row.eventId)) return &row;
    return nullptr;
}

int InGameEventManager::GetRunningEventGaugeBlockEventId() const {
    const GaugeEvent* event = RunningGaugeEvent(*this);
    return event ? event->eventId : -1;
}

int InGameEventManager::GetRunningEventGaugeBlockId() const {
    const GaugeEvent* event = RunningGaugeEvent(*this);
    return event ? event->blockType : -1;
}

void InGameEventManager::DisplayEventBlockEnergy(Vector3 position) const {
    const GaugeEvent* event = RunningGaugeEvent(*this);
    const Ref<InGameUI> display = LayerManager::it().InGameUI();
    if (!event || !display || !display->IsEventBlockGaugeActive() || GameConfig::INGAME_MAP_EDITOR ||
        InGameController::Instance().Flow()->IsLastpang() || InGameTutoManager::it().IsPlaying())
        return;
    const auto energy = InGameObjectPoolManager::it().GaugeEnergyFactory().GetGaugeEnergy(event->energy);
    if (!energy) return;
    energy->DisplayEffect(position, display->GetEventBlockGaugePos() + Vector3(0, event->height),
                          "EventBlockGaugeUI_Trail", [display] {
                              if (display) display->UpdateEventBlockGauge(1);
                          });
}

int InGameEventManager::GetExtraUIEventID() const { return IsRunningEvent(Burrito::EVENT_ID) ? Burrito::EVENT_ID : -1; }

// Steps after a move

static int UsedTurn() { return InGameController::Instance().TurnCounter()->UsedTurn(); }

static int ChamsTobbleTurn() {
    return ExtensionMethod::Get(Statics::Instance().systems, ESystem::INGAME_CHAMS_TOBBLE_INVOKING_TURN,
                                InGameEventManager::CHAMS_TOBBLE_INVOKING_TURN);
}

bool InGameEventManager::IsWaiting(int eventId) const {
    const auto event = _availableEvents.find(eventId);
    return event != _availableEvents.end() && !event->second;
}

bool InGameEventManager::IsTamsinTurn() const {
    return IsWaiting(TAMSIN) && InGameItemManager::it().IsTurnToCreateTamsinItem();
}

bool InGameEventManager::IsChamsTobbleTurn() const {
    return !InGameTutoManager::it().IsPlaying() && IsWaiting(Hero::EVENT_ID) && UsedTurn() >= ChamsTobbleTurn();
}

Routine InGameEventManager::DoEventInMiddleTurn() {
    if (IsTamsinTurn()) co_await Co_DoTamsinEvent();
    if (IsChamsTobbleTurn()) co_await Co_DoChamsTobble();
    if (_quillonController && _quillonController->IsQuillonTurn()) co_await _quillonController->Co_DoQuillon();
    if (_burritoController && _burritoController->IsBurritoTurn()) co_await _burritoController->Co_DoBurrito();
}

Routine InGameEventManager::Co_DoTamsinEvent() {
    _availableEvents[TAMSIN] = true;
    WaitForSignal landed;
    InGameItemManager::it().CreateTamsinItem(landed);
    co_await landed.Wait();
}

// When he isn't ready yet, he has his turn after the next move.
Routine InGameEventManager::Co_DoChamsTobble() {
    if (!_chamsTobbleController->IsReady()) co_return;
    _availableEvents[Hero::EVENT_ID] = true;
    WaitForSignal done;
    _chamsTobbleController->DisplayAttackMotion(done);
    co_await done.Wait();
}

bool InGameEventManager::TouchBlockRequired() const {
    return TouchBlockRequiredByTamsin() || TouchBlockRequiredByChamsTobble() || TouchBlockRequiredByEventBlock();
}

bool InGameEventManager::TouchBlockRequiredByTamsin() const {
    return IsWaiting(TAMSIN) && InGameItemManager::it().GetTamsinEventTurnCount() == UsedTurn() + 1;
}

bool InGameEventManager::TouchBlockRequiredByChamsTobble() const {
    return IsWaiting(Hero::EVENT_ID) && ChamsTobbleTurn() == UsedTurn() + 1;
}

bool InGameEventManager::TouchBlockRequiredByEventBlock() const {
    return (_quillonController && _quillonController->IsNextQuillonTurn()) ||
           (_burritoController && _burritoController->IsNextBurritoTurn());
}

void InGameEventManager::ShowChamsTobble() {
    if (!IsRunningEvent(Hero::EVENT_ID)) return;
    if (!_chamsTobbleController) _chamsTobbleController = MakeOwned<InGameChampsTobbleController>();
    _chamsTobbleController->DisplayComingIn();
}

// Quillon and the burrito

const InGameEventManager::RangeData* InGameEventManager::QuillonRangeData() const {
    return _quillonController ? _quillonController->QuillonRangeData() : nullptr;
}

const InGameEventManager::RangeData* InGameEventManager::BurritoRangeData() const {
    return _burritoController ? _burritoController->BurritoRangeData() : nullptr;
}

bool InGameEventManager::HasInitialQuillonBlock() const {
    return _quillonController && _quillonController->HasInitialQuillonBlock();
}

bool InGameEventManager::HasInitialBurritoBlock() const {
    return _burritoController && _burritoController->HasInitialQuillonBlock();
}

int InGameEventManager::QuillonBlockTurnToRemove() const {
    return _quillonController ? _quillonController->QuillonBlockTurnToRemove() : 1;
}

void InGameEventManager::AddQuillonBlock(Block& target) {
    if (_quillonController) _quillonController->AddQuillonBlock(target);
}

void InGameEventManager::RemoveQuillonBlock(Block& target) {
    if (_quillonController) _quillonController->RemoveQuillonBlock(target);
}
