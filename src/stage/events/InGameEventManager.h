#pragma once

#include <utility>
#include <vector>

#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/objects/Component.h"
#include "events/burrito/InGameBurritoController.h"
#include "events/quillon/InGameQuillonController.h"

// The live events that act in the stage at hand.
// Not built: events in a stage
class InGameEventManager : public Object {
public:
    using RangeData = std::vector<std::pair<int, int>>;  // rows and columns away; 999 is a whole line

    static InGameEventManager& it() { return Single<InGameEventManager>(); }

    void Init() { _hasTamsinHelped = false; }
    void Clear() {}

    bool IsRunningEvent(int /*eventId*/) const { return false; }
    bool IsHalloweenEventRunning() const { return false; }
    bool IsChristmasEventRunning() const { return false; }
    bool IsSpringEventRunning() const { return false; }
    bool IsPizzaEventRunning() const { return false; }
    bool IsNooklingsQuillonActive() const { return false; }
    bool IsCreatable(int /*specialBlockType*/) const { return false; }

    // Events with a gauge that fills with removed blocks.
    bool IsEventGaugeBlockRunning() const { return false; }
    int GetRunningEventGaugeBlockEventId() const { return -1; }
    int GetRunningEventGaugeBlockId() const { return -1; }
    void DisplayEventBlockEnergy(Vector3 /*position*/) {}

    // What the blocks of an event hit. Null when it doesn't act here.
    const RangeData* QuillonRangeData() const { return nullptr; }
    const RangeData* BurritoRangeData() const { return nullptr; }

    // What they do when the stage opens.
    bool HasInitialQuillonBlock() const { return false; }
    bool HasInitialBurritoBlock() const { return false; }
    InGameQuillonController& QuillonController() { return _quillonController; }
    InGameBurritoController& BurritoController() { return _burritoController; }
    void ShowChamsTobble() {}

    // Their steps after a move. Tamsin's help is the first.
    Routine DoEventInMiddleTurn(Ref<Component> runner);
    bool TouchBlockRequired() const;  // the next turn has to wait for such a step

private:
    Routine Co_DoTamsinEvent();

    bool _hasTamsinHelped = false;
    InGameQuillonController _quillonController;
    InGameBurritoController _burritoController;
};
