#pragma once

#include <vector>

#include "data/PermanentEventExtension.h"
#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "stage/events/InGameEventController.h"

struct EventGauge;

// The live events that act in the stage at hand. They are asked once, when the stage is built
// (EventHooks::ActsInStage); from then on the board, the stage display and the turn flow ask here, and not the events.
// Each that acts on the board has a controller for the time of the stage.
class InGameEventManager : public Object {
public:
    InGameEventManager();
    ~InGameEventManager() override;
    static InGameEventManager& it() { return Single<InGameEventManager>(); }

    void Init();
    void Clear();

    bool IsRunningEvent(int eventId) const;
    bool IsHalloweenEventRunning() const { return IsRunningEvent(PermanentEventExtension::HALLOWEEN); }
    bool IsChristmasEventRunning() const { return IsRunningEvent(PermanentEventExtension::CHRISTMAS_EVENT); }
    bool IsSpringEventRunning() const { return IsRunningEvent(PermanentEventExtension::SPRING_EVENT); }
    bool IsPizzaEventRunning() const { return IsRunningEvent(PermanentEventExtension::PIZZA_DRON); }
    bool IsNooklingsQuillonActive() const { return IsRunningEvent(PermanentEventExtension::QUILLON_EVENT); }
    const char* StageMusic() const;  // of the first that has its own; null for none

    // Feasts with a gauge that fills with removed blocks. Of several, the first one has it.
    const EventGauge* Gauge() const;  // null for none
    bool IsEventGaugeBlockRunning() const { return Gauge(); }
    int GetRunningEventGaugeBlockEventId() const;          // -1 for none
    int GetRunningEventGaugeBlockId() const;               // the block that a full gauge makes; -1 for none
    void DisplayEventBlockEnergy(Vector3 position) const;  // flies to the gauge from there

    // An event that shows something else beside the board.
    bool HasExtraUI() const { return GetExtraUIEventID() >= 0; }
    int GetExtraUIEventID() const;  // -1 for none

    // Their steps after a move, once the board has come to rest.
    Routine DoEventInMiddleTurn();
    bool TouchBlockRequired() const;  // the coming move leads to such a step, which it has to wait for

    // What the puzzle asks of the events about their blocks
    const EventBlockPlan::RangeData* RangeOf(int blockType) const;  // that it hits; null for the usual ones
    bool IsCreatable(int specialEventBlockType) const;              // in place of the stripes of a match of four

    // For the events themselves: what one has on the board. Null when it doesn't act here.
    template <class Controller> Controller* ControllerOf() const {
        for (const ActingEvent& event : _availableEvents)
            if (auto* controller = dynamic_cast<Controller*>(event.controller.get())) return controller;
        return nullptr;
    }

private:
    struct ActingEvent {
        int eventId;
        Owned<InGameEventController> controller;  // may be null
    };

    std::vector<ActingEvent> _availableEvents;  // in the order in which they take their turns
};
