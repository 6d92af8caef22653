#pragma once

#include <vector>

#include "data/PermanentEventExtension.h"
#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "stage/events/EventBlockPlan.h"

class Block;
struct EventGauge;
class InGameBurritoController;
class InGameEventController;
class InGameQuillonController;
class InGameSpecialTacoController;

// The live events that act in the stage at hand. They are asked once, when the stage is built
// (EventHooks::ActsInStage); from then on the board, the stage display and the turn flow ask here, and not the events.
// Each that acts on the board has a controller for the time of the stage.
class InGameEventManager : public Object {
public:
    using RangeData = EventBlockPlan::RangeData;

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

    void ShowChamsTobble();  // the champion comes in, when the stage opens

    // What the puzzle asks of the events whose blocks it knows (InGameEventManager_Blocks.cpp). Controllers of events
    // that don't act here are null.
    InGameQuillonController* QuillonController() const;
    InGameBurritoController* BurritoController() const;
    InGameSpecialTacoController* SpecialTaco() const;
    bool IsCreatable(int specialEventBlockType) const;  // in place of the stripes of a match of four

    // What their blocks hit; null for an event that doesn't act here.
    const RangeData* QuillonRangeData() const;
    const RangeData* BurritoRangeData() const;
    bool HasInitialQuillonBlock() const;
    bool HasInitialBurritoBlock() const;

    // Quillon's bombs on the board, which go off after some turns.
    int QuillonBlockTurnToRemove() const;
    void AddQuillonBlock(Block& target);
    void RemoveQuillonBlock(Block& target);

private:
    struct ActingEvent {
        int eventId;
        Owned<InGameEventController> controller;  // may be null
    };

    // Null when that event doesn't act here.
    template <class Controller> Controller* ControllerOf(int eventId) const;

    std::vector<ActingEvent> _availableEvents;  // in the order in which they take their turns
};
