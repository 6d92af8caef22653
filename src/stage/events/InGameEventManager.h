#pragma once

#include <map>

#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "stage/events/EventBlockPlan.h"

class Block;
class InGameBurritoController;
class InGameChampsTobbleController;
class InGameQuillonController;
class InGameSpecialTacoController;

// The live events that act in the stage at hand. They are chosen once, when the stage is built; from then on the board,
// the stage display and the turn flow ask here, and not the events. Each that acts on the board has a controller for
// the time of the stage.
class InGameEventManager : public Object {
public:
    using RangeData = EventBlockPlan::RangeData;

    InGameEventManager();
    ~InGameEventManager() override;
    static InGameEventManager& it() { return Single<InGameEventManager>(); }

    void Init();
    void Clear();

    bool IsRunningEvent(int eventId) const { return _availableEvents.contains(eventId); }
    bool IsHalloweenEventRunning() const;
    bool IsChristmasEventRunning() const;
    bool IsSpringEventRunning() const;
    bool IsPizzaEventRunning() const;
    bool IsNooklingsQuillonActive() const;
    bool IsCreatable(int specialEventBlockType) const;  // in place of the stripes of a match of four

    // Events with a gauge that fills with removed blocks. Of several, the first one has it.
    bool IsEventGaugeBlockRunning() const { return GetRunningEventGaugeBlockEventId() >= 0; }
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

    // Those of events that don't act here are null.
    InGameQuillonController* QuillonController() const { return _quillonController.get(); }
    InGameBurritoController* BurritoController() const { return _burritoController.get(); }
    InGameSpecialTacoController* SpecialTaco() const { return _specialTaco.get(); }

    // What their blocks hit; null for an event that doesn't act here.
    const RangeData* QuillonRangeData() const;
    const RangeData* BurritoRangeData() const;
    bool HasInitialQuillonBlock() const;
    bool HasInitialBurritoBlock() const;

    // Quillon's bombs on the board, which go off after some turns.
    int QuillonBlockTurnToRemove() const;
    void AddQuillonBlock(Block& target);
    void RemoveQuillonBlock(Block& target);

    static constexpr int CHAMS_TOBBLE_INVOKING_TURN = 1;  // used turns after which the champion strikes

private:
    bool IsWaiting(int eventId) const;  // its one step of the stage is still to come
    bool IsTamsinTurn() const;
    bool IsChamsTobbleTurn() const;
    Routine Co_DoTamsinEvent();
    Routine Co_DoChamsTobble();
    bool TouchBlockRequiredByTamsin() const;
    bool TouchBlockRequiredByChamsTobble() const;
    bool TouchBlockRequiredByEventBlock() const;

    std::map<int, bool> _availableEvents;  // by id; true when its one step of the stage is done
    Owned<InGameChampsTobbleController> _chamsTobbleController;
    Owned<InGameQuillonController> _quillonController;
    Owned<InGameBurritoController> _burritoController;
    Owned<InGameSpecialTacoController> _specialTaco;
};
