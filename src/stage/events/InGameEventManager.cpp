/*
 * Keeps the list of events that act in the current stage and answers the questions of the board,
 * the display and the turn flow from it. Init fills the list from the events in their stage order,
 * and Clear empties it; in between, queries either look for an event id or ask the controllers in
 * list order. The gauge comes from a fixed table, matched against the running events. Energies fly
 * from a removed block to the display, which counts them when they land.
 */
#include "stage/events/InGameEventManager.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "core/GameConfig.h"
#include "events/EventHelper.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyObject.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/display/InGameUI.h"
#include "stage/events/EventGauge.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"

using EventHelper::EventBase;
using EventHelper::EventFacts;

InGameEventManager::InGameEventManager() = default;
InGameEventManager::~InGameEventManager() = default;

// Which events act

void InGameEventManager::Init() {
    // A repeated Init must not stack a second set of controllers on the first.
    Clear();
    // Here the list stays empty, so the queries below answer as if no event were live.
    if (EveryoneTubeManager::it().IsPlaying()) return;
    for (const EventBase* event : EventHelper::EventsInOrder(&EventFacts::inStage)) {
        if (!event->ActsInStage()) continue;
        // The event is listed before its controller's Init runs, so IsRunningEvent already finds
        // it there. An event without a controller is listed too: it counts as running but takes no
        // turns.
        const auto& acting = _availableEvents.emplace_back(event->EventId(), event->MakeStageController());
        if (acting.controller) acting.controller->Init();
    }
}

// The energies in the air end with their factory.
void InGameEventManager::Clear() {
    // The exchange empties the member first, so a controller that asks the manager during its
    // Clear finds no running events. The old list lives until the loop ends, and the controllers
    // are destroyed with it.
    for (const ActingEvent& event : std::exchange(_availableEvents, {}))
        if (event.controller) event.controller->Clear();
}

bool InGameEventManager::IsRunningEvent(int eventId) const {
    return std::ranges::count(_availableEvents, eventId, &ActingEvent::eventId) > 0;
}

const char* InGameEventManager::StageMusic() const {
    // The order here is that of the openings, not the stage order of the list, so another event
    // may come first than in the turns.
    for (const EventBase* event : EventHelper::EventsInOrder(&EventFacts::atOpening))
        if (event->Facts().stageMusic && IsRunningEvent(event->EventId())) return event->Facts().stageMusic;
    return nullptr;
}

// The gauge

static constexpr EventGauge GAUGES[] = {
    {.eventId = PermanentEventExtension::HALLOWEEN,
     .blockType = EBlockType::SPECIAL_DOUBLE_BOMB_LV_2,
     .templatePath = "Prefabs/Ingame/UI/Event/HalloweenEvent/DoubleBomb/DoubleBombGaugeUI",
     .energy = GaugeEnergyFactory::HALLOWEEN_BOMB,
     .energyHeight = 40,
     .creation = GaugeEnergyFactory::HALLOWEEN_BOMB_CREATION,
     .creationSound = "Object_Pumpkin_Appear"},
    {.eventId = PermanentEventExtension::CHRISTMAS_EVENT,
     .blockType = EBlockType::SPECIAL_POINT_ATTACKER,
     .templatePath = "Prefabs/Ingame/UI/Event/EventBlock/Christmas/EventBlockGaugeUI",
     .energy = GaugeEnergyFactory::CHRISTMAS_BLOCK,
     .energyHeight = 20,
     .creation = GaugeEnergyFactory::CHRISTMAS_BLOCK_CREATION,
     .creationSound = "Object_Christmas_Bag"},
    {.eventId = PermanentEventExtension::SPRING_EVENT,
     .blockType = EBlockType::SPECIAL_POINT_ATTACKER,
     .templatePath = "Prefabs/Ingame/UI/Event/EventBlock/Spring_2019/EventBlockGaugeUI",
     .energy = GaugeEnergyFactory::SPRING_BLOCK,
     .energyHeight = 20,
     .creation = GaugeEnergyFactory::SPRING_BLOCK_CREATION,
     .creationSound = "Object_Spring_Dandelion"},
};

const EventGauge* InGameEventManager::Gauge() const {
    // The order of the table decides, not that of the running events: with Halloween and spring
    // both live, Halloween has the gauge. The pointer leads into the static table, so it outlives
    // the stage.
    const auto running =
        std::ranges::find_if(GAUGES, [this](const EventGauge& gauge) { return IsRunningEvent(gauge.eventId); });
    return running == std::end(GAUGES) ? nullptr : running;
}

int InGameEventManager::GetRunningEventGaugeBlockEventId() const { return Gauge() ? Gauge()->eventId : -1; }

int InGameEventManager::GetRunningEventGaugeBlockId() const { return Gauge() ? Gauge()->blockType : -1; }

void InGameEventManager::DisplayEventBlockEnergy(Vector3 position) const {
    const EventGauge* gauge = Gauge();
    const Ref<InGameUI> display = LayerManager::it().InGameUI();
    // No energy starts without a gauge to receive it, nor in the map editor, during the lastpang
    // or in a tutorial.
    if (!gauge || !display || !display->IsEventBlockGaugeActive() || GameConfig::INGAME_MAP_EDITOR ||
        InGameController::Instance().Flow()->IsLastpang() || InGameTutoManager::it().IsPlaying())
        return;
    const auto energy = InGameObjectPoolManager::it().GaugeEnergyFactory().GetGaugeEnergy(gauge->energy);
    if (!energy) return;
    // The target is worked out once, at the start of the flight. The gauge gains its one energy
    // only on landing, and by then the display may be gone, so the callback tests it again.
    energy->DisplayEffect(position, display->GetEventBlockGaugePos() + Vector3(0, gauge->energyHeight),
                          "EventBlockGaugeUI_Trail", [display] {
                              if (display) display->UpdateEventBlockGauge(1);
                          });
}

int InGameEventManager::GetExtraUIEventID() const {
    return IsRunningEvent(PermanentEventExtension::TEAM_BURRITO) ? PermanentEventExtension::TEAM_BURRITO : -1;
}

// Steps after a move

Routine InGameEventManager::DoEventInMiddleTurn() {
    // A step can suspend for a while, and Clear may empty the list meanwhile, so the loop runs
    // over its own copy of the references and tests each one when its turn comes. Steps run one
    // after another: IsTurn of the next controller is asked only when the previous step has ended,
    // and so sees the board that this step left.
    std::vector<Ref<InGameEventController>> controllers;
    for (const ActingEvent& event : _availableEvents) controllers.push_back(event.controller.get());
    for (const auto& controller : controllers)
        if (controller && controller->IsTurn()) co_await controller->Co_TakeTurn();
}

bool InGameEventManager::TouchBlockRequired() const {
    return std::ranges::any_of(
        _availableEvents, [](const ActingEvent& event) { return event.controller && event.controller->IsNextTurn(); });
}

// Their blocks

const EventBlockPlan::RangeData* InGameEventManager::RangeOf(int blockType) const {
    // The first controller that knows the block type settles its range; null means that none does.
    for (const ActingEvent& event : _availableEvents)
        if (const auto* range = event.controller ? event.controller->RangeOf(blockType) : nullptr) return range;
    return nullptr;
}

bool InGameEventManager::IsCreatable(int specialEventBlockType) const {
    return std::ranges::any_of(_availableEvents, [&](const ActingEvent& event) {
        return event.controller && event.controller->IsCreatable(specialEventBlockType);
    });
}
