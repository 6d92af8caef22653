/*
 * Runs a step from the frame updates of a component, on a game object of its own that outlives
 * scene changes.
 */
#include "data/model/clocks/SecondTicker.h"

#include <cmath>

#include "engine/Time.h"
#include "engine/objects/Component.h"
#include "engine/objects/GameObject.h"

namespace {

class SecondTicks : public Component {
public:
    std::function<void()> step;

protected:
    void Update() override {
        if (!Time::Reached(Time::real, _next)) return;
        // Missed seconds are skipped at once: with _next at 10 and the time at 13.4 it becomes 14,
        // so the step runs once.
        _next += std::floor(std::abs(Time::real - _next)) + 1;
        step();
    }

private:
    double _next = Time::real + 1;
};

}  // namespace

void SecondTicker::Start(const char* name, std::function<void()> step) {
    Stop();
    _object = GameObject::Create(name);
    _object->KeepAcrossScenes();
    _object->AddComponent<SecondTicks>()->step = std::move(step);
}

void SecondTicker::Stop() {
    if (_object) GameObject::Destroy(_object);
}

bool SecondTicker::IsRunning() const { return bool(_object); }
