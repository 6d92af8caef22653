#pragma once

#include <functional>

// Calls when the player has done nothing for a while.
class InGamePassedTimeManager {
public:
    using Callback = std::function<void()>;

    static InGamePassedTimeManager& it() {
        static InGamePassedTimeManager manager;
        return manager;
    }

    void AddInteractedCallback(float /*idleSeconds*/, Callback /*callback*/) {}
    void Clear() {}
};
