#pragma once

#include <functional>
#include <memory>

#include "core/routines/WaitForSignal.h"
#include "server/calls/Call.h"

// Calls of an event that go out as one request, and the wait for its answer. The loading layer keeps touches away
// meanwhile, and goes with the answer, whoever still waits for it. At the player's arrival on the map there is none.
//
//   const RoundRequest request(calls);
//   co_await request.Wait();
//   if (request.HasSucceeded()) ...
class RoundRequest {
public:
    explicit RoundRequest(const Json& calls, float secondsUntilShown = 3);
    // For a call that goes out alone; the function sends it.
    explicit RoundRequest(const std::function<void(const ServerCallback& answered)>& send, float secondsUntilShown = 3);

    Until Wait() const { return _state->answered.Wait(); }
    bool HasSucceeded() const { return _state->hasSucceeded; }

    static void TellOffline(std::function<void()> again);  // that whoever competes with others needs a network

private:
    struct State {
        WaitForSignal answered;
        bool hasSucceeded = false;
    };
    std::shared_ptr<State> _state = std::make_shared<State>();
};
