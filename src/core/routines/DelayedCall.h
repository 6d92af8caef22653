#pragma once

#include <functional>
#include <vector>

#include "core/objects/Singleton.h"

// A call that is still to come. Reads as none once it was made or cancelled.
class DelayedCallObject {
public:
    DelayedCallObject() = default;
    explicit operator bool() const;
    void Stop();

private:
    friend class DelayedCall;
    explicit DelayedCallObject(long number) : _number(number) {}
    long _number = 0;
};

// Calls after a delay in game time, for the whole game. The end of a stage drops what is pending, except calls
// that are required also then: these run at once.
class DelayedCall : public Singleton<DelayedCall> {
public:
    // A delay of 0 or less runs the call inside this one and gives no handle.
    DelayedCallObject Call(float seconds, std::function<void()> callback, bool callRequiredOnCleared = false);
    DelayedCallObject CallOneFrame(std::function<void()> callback);  // in the next frame
    void Stop(DelayedCallObject call);
    void Dispose();

protected:
    void Update() override;

private:
    friend class DelayedCallObject;
    struct Pending {
        long number;
        float elapsed, target;
        std::function<void()> callback;
        bool requiredOnCleared;
        bool isOver = false;  // made or cancelled; it leaves the list at the end of the next update
    };
    DelayedCallObject Add(float seconds, std::function<void()> callback, bool requiredOnCleared);
    std::vector<Pending>::iterator Find(long number);

    std::vector<Pending> _pending;  // in the order in which they were made
    static inline long _lastNumber = 0;
};
