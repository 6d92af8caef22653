#pragma once

#include <functional>

#include "engine/objects/Object.h"

class GameObject;

// Calls a step once in each second of real time, in whatever scene, until it is stopped or ends. Seconds that were
// slept through give one call.
class SecondTicker {
public:
    SecondTicker() = default;
    ~SecondTicker() { Stop(); }
    SecondTicker(const SecondTicker&) = delete;

    void Start(const char* name, std::function<void()> step);  // the first call comes in a second
    void Stop();
    bool IsRunning() const;

private:
    Ref<GameObject> _object;
};
