#pragma once

#include <set>

#include "engine/Single.h"

// Switches with which developers bend a stage. They hold until they are turned off, through all stages.
class TestManager {
public:
    static TestManager& it() { return Single<TestManager>(); }

    // Blocks change places without a match, and no turn is spent for it.
    bool IsFreeSwapMode() const { return _isFreeSwapMode; }
    void ClickFreeMoveButton() { _isFreeSwapMode = !_isFreeSwapMode; }

    // Live events that act in a stage whatever their schedule says, in the stage tester and the map editor.
    bool IsActiveEvent(int eventId) const { return _activeEvents.contains(eventId); }
    void ActiveEvent(int eventId, bool active) {
        if (active) _activeEvents.insert(eventId);
        else _activeEvents.erase(eventId);
    }

    void OnTestButtonTouched();  // pauses the automatic player, or lets it go on

private:
    bool _isFreeSwapMode = false;
    std::set<int> _activeEvents;
};
