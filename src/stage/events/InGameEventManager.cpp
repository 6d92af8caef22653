#include "stage/events/InGameEventManager.h"

#include <algorithm>
#include <utility>

#include "core/GameConfig.h"
#include "events/EventHelper.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyObject.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/display/InGameUI.h"
#include "stage/events/InGameEventController.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"

using EventHelper::EventBase;
using EventHelper::EventFacts;

InGameEventManager::InGameEventManager() = default;
InGameEventManager::~InGameEventManager() = default;

// Which events act

void InGameEventManager::Init() {
    Clear();
    if (EveryoneTubeManager::it().IsPlaying()) return;
    for (const EventBase* event : EventHelper::EventsInOrder(&EventFacts::inStage)) {
        if (!event->ActsInStage()) continue;
        const auto& acting = _availableEvents.emplace_back(event->EventId(), event->MakeStageController());
        if (acting.controller) acting.controller->Init();
    }
}

// The energies in the air end with their factory.
void InGameEventManager::Clear() {
    for (const ActingEvent& event : std::exchange(_availableEvents, {}))
        if (event.controller) event.controller->Clear();
}

bool InGameEventManager::IsRunningEvent(int eventId) const {
    return std::ranges::count(_availableEvents, eventId, &ActingEvent::eventId) > 0;
}

const char* InGameEventManager::StageMusic() const {
    for (const EventBase* event : EventHelper::EventsInOrder(&EventFacts::atOpening))
        if (event->Facts().stageMusic && IsRunningEvent(event->EventId())) return event->Facts().stageMusic;
    return nullptr;
}

// The gauge

namespace {

struct GaugeEvent {
    int eventId, blockType;
    GaugeEnergyFactory::EType energy;
    float height;  // of the place in the gauge where its energy arrives
};
constexpr GaugeEvent GAUGE_EVENTS[] = {
    {PermanentEventExtension::HALLOWEEN, EBlockType::SPECIAL_DOUBLE_BOMB_LV_2, GaugeEnergyFactory::HALLOWEEN_BOMB, 40},
    {PermanentEventExtension::CHRISTMAS_EVENT, EBlockType::SPECIAL_POINT_ATTACKER, GaugeEnergyFactory::CHRISTMAS_BLOCK,
     20},
    {PermanentEventExtension::SPRING_EVENT, EBlockType::SPECIAL_POINT_ATTACKER, GaugeEnergyFactory::SPRING_BLOCK, 20},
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

int InGameEventManager::GetExtraUIEventID() const {
    return IsRunningEvent(PermanentEventExtension::TEAM_BURRITO) ? PermanentEventExtension::TEAM_BURRITO : -1;
}

// Steps after a move

Routine InGameEventManager::DoEventInMiddleTurn() {
    std::vector<Ref<InGameEventController>> controllers;
    for (const ActingEvent& event : _availableEvents) controllers.push_back(event.controller.get());
    for (const auto& controller : controllers)
        if (controller && controller->IsTurn()) co_await controller->Co_TakeTurn();
}

bool InGameEventManager::TouchBlockRequired() const {
    return std::ranges::any_of(
        _availableEvents, [](const ActingEvent& event) { return event.controller && event.controller->IsNextTurn(); });
}
