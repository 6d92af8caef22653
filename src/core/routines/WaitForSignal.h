#pragma once

#include <memory>

#include "engine/objects/Routine.h"

// A flag that a routine waits for. It is its own callback, whatever that is told:
//
//   WaitForSignal closed;
//   PopupAngelReward::Show(closed, true, pages);
//   co_await closed.Wait();
//
// A signal given before the wait counts too; the first waiter that sees it clears it. Copies share it.
class WaitForSignal {
public:
    void Signal() const { *_signal = true; }
    template <class... Answer> void operator()(const Answer&...) const { Signal(); }
    void Reset() { *_signal = false; }
    bool GetSignal() const { return *_signal; }

    Until Wait(float timeout = 0) const;  // gives up after so many seconds of game time; 0 never does

private:
    std::shared_ptr<bool> _signal = std::make_shared<bool>(false);  // outlives its owner while somebody waits
};
