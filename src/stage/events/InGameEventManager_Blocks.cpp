/*
 * Gives the puzzle direct access to the controllers of particular events, found by event id in the
 * manager's list. Requests are passed on to the controller if its event acts in this stage.
 * Otherwise they do nothing or give a neutral answer, so callers need not check first which events
 * are live.
 */
#include <algorithm>

#include "events/burrito/InGameBurritoController.h"
#include "events/hero/InGameChampsTobbleController.h"
#include "events/quillon/InGameQuillonController.h"
#include "events/taco_racing/InGameSpecialTacoController.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/events/InGameEventManager.h"

// What the puzzle asks of the events whose blocks it knows

using namespace PermanentEventExtension;

// The cast is unchecked: the id and the Controller type must belong together, as in the pairs
// below, or the pointer is of the wrong type. An event that is absent or has no controller gives
// null. The downcast needs the full class of each controller, hence the includes.
template <class Controller> Controller* InGameEventManager::ControllerOf(int eventId) const {
    const auto event = std::ranges::find(_availableEvents, eventId, &ActingEvent::eventId);
    return event == _availableEvents.end() ? nullptr : static_cast<Controller*>(event->controller.get());
}

InGameQuillonController* InGameEventManager::QuillonController() const {
    return ControllerOf<InGameQuillonController>(QUILLON_EVENT);
}
InGameBurritoController* InGameEventManager::BurritoController() const {
    return ControllerOf<InGameBurritoController>(TEAM_BURRITO);
}
InGameSpecialTacoController* InGameEventManager::SpecialTaco() const {
    return ControllerOf<InGameSpecialTacoController>(TACO_RACING);
}

void InGameEventManager::ShowChamsTobble() {
    if (auto* champion = ControllerOf<InGameChampsTobbleController>(HERO_EVENT)) champion->DisplayComingIn();
}

bool InGameEventManager::IsCreatable(int specialEventBlockType) const {
    const bool isTaco =
        specialEventBlockType == EBlockType::SPECIAL_TACO_V || specialEventBlockType == EBlockType::SPECIAL_TACO_H;
    return isTaco && SpecialTaco() && SpecialTaco()->IsCreatable(specialEventBlockType);
}

// Null stands both for an event that doesn't act here and for whatever null the controller itself
// returns.
const InGameEventManager::RangeData* InGameEventManager::QuillonRangeData() const {
    return QuillonController() ? QuillonController()->QuillonRangeData() : nullptr;
}

const InGameEventManager::RangeData* InGameEventManager::BurritoRangeData() const {
    return BurritoController() ? BurritoController()->BurritoRangeData() : nullptr;
}

bool InGameEventManager::HasInitialQuillonBlock() const {
    return QuillonController() && QuillonController()->DropsBeforeFirstMove();
}

bool InGameEventManager::HasInitialBurritoBlock() const {
    return BurritoController() && BurritoController()->DropsBeforeFirstMove();
}

// Without the event the answer is 1, not 0.
int InGameEventManager::QuillonBlockTurnToRemove() const {
    return QuillonController() ? QuillonController()->QuillonBlockTurnToRemove() : 1;
}

// The block is handed on by reference and left untouched when the event isn't there.
void InGameEventManager::AddQuillonBlock(Block& target) {
    if (QuillonController()) QuillonController()->AddQuillonBlock(target);
}

void InGameEventManager::RemoveQuillonBlock(Block& target) {
    if (QuillonController()) QuillonController()->RemoveQuillonBlock(target);
}
