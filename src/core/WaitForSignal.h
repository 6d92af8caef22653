#pragma once

#include <memory>

#include "engine/objects/Routine.h"

// A flag that a routine waits for: co_await done.Wait(). A signal given before counts too; the first waiter that
// sees it clears it.
class WaitForSignal {
public:
    void Signal() { *_signal = true; }
    void Reset() { *_signal = false; }
    bool GetSignal() const { return *_signal; }

    Until Wait(float timeout = 0) const;  // gives up after so many seconds of game time; 0 never does

private:
    std::shared_ptr<bool> _signal = std::make_shared<bool>(false);  // outlives its owner while somebody waits
};
