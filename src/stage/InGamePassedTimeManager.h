#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/Single.h"

// Calls when the player has done nothing for a while, and again after each further while of the same length. After a
// move the first call comes as quickly, the further ones later and later.
class InGamePassedTimeManager {
public:
    using Callback = std::function<void()>;

    static InGamePassedTimeManager& it() { return Single<InGamePassedTimeManager>(); }

    int AddInteractedCallback(float idleSeconds, Callback callback);  // gives its number, for deleting it
    void DeleteInteractedCallback(int number);

    void InitStartTime();        // the stage can be played now
    void ResetInteractedTime();  // the player has made a move
    void AdvancedTime();         // in every frame of a stage
    void Clear();                // with all callbacks

    float GetPassedTimeFromStart() const;
    float GetPassedInteractedTime() const;

private:
    // All callbacks for one length of time.
    struct Idleness {
        float seconds;
        bool called = false;  // since the last move
        int callCount = 0;    // since the stage began
        std::vector<std::pair<int, Callback>> callbacks;

        bool IsDue(float idleSeconds) const;
    };

    std::vector<Idleness> _idlenesses;
    int _lastNumber = 0;
    bool _inited = false;
    double _startTime = 0, _interactedTime = 0;
};
