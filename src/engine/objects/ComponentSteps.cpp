/*
 * Runs the frame steps of components from one list per step. A component remembers its index in
 * each list, so it leaves by turning its entry into a hole, and Run closes the holes once its walk
 * is over. A component has to pass through RunStarts before Run calls it.
 */
#include "engine/objects/ComponentSteps.h"

#include <vector>

#include "engine/Guard.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/objects/Component.h"

namespace {

struct StepList {
    std::vector<Component*> components;  // none where one was removed
    bool hasHoles = false;
};

StepList stepLists[ComponentSteps::STEP_COUNT];
std::vector<Ref<Component>> toStart;

}  // namespace

void ComponentSteps::Add(Component& component) {
    DrawOrder::TreeChanged();
    if (!component._started) toStart.push_back(&component);
    for (int step = 0; step < STEP_COUNT; ++step) {
        // A set bit in _rests keeps it out of that list: with 5 (binary 101) it enters only
        // ANIMATE. A place it already has is kept, so a repeated Add makes no second entry.
        if (component._rests & (1 << step) || component._steps[step] >= 0) continue;
        component._steps[step] = int(stepLists[step].components.size());
        stepLists[step].components.push_back(&component);
    }
}

void ComponentSteps::Remove(Component& component) {
    DrawOrder::TreeChanged();
    for (int step = 0; step < STEP_COUNT; ++step) {
        if (component._steps[step] < 0) continue;
        stepLists[step].components[size_t(component._steps[step])] = nullptr;
        stepLists[step].hasHoles = true;
        component._steps[step] = -1;
    }
}

void ComponentSteps::Wake(Component& component, EStep step) {
    component._rests = uint8_t(component._rests & ~(1 << step));
    if (component._running) Add(component);
}

void ComponentSteps::RunStarts() {
    for (size_t i = 0; i < toStart.size(); ++i) {  // a start may create more
        Component* component = toStart[i].Get();
        // One that is switched off now drops out with the clear below; Enable brings it back
        // through Add, as it has not started.
        if (!component || component->_started || !component->IsActiveAndEnabled()) continue;
        component->_started = true;
        Guarded(*component, "Start", [&] { component->Start(); });
    }
    toStart.clear();
}

void ComponentSteps::Run(EStep step) {
    auto& list = stepLists[step];
    // The count is taken first, so those added during the walk wait for the next Run.
    for (size_t i = 0, count = list.components.size(); i < count; ++i) {
        Component* component = list.components[i];
        if (!component || !component->_started) continue;
        Guarded(*component, "a frame step", [&] {
            if (step == UPDATE) component->Update();
            else if (step == ANIMATE) component->StepAnimation();
            else component->LateUpdate();
        });
        if (component->_rests & (1 << step) && component->_steps[step] >= 0) {
            list.components[i] = nullptr;
            list.hasHoles = true;
            component->_steps[step] = -1;
        }
    }
    if (!list.hasHoles) return;
    size_t kept = 0;
    // With A, a hole and C, the last moves to index 1 and the list shrinks to 2; the order stays.
    for (Component* component : list.components) {
        if (!component) continue;
        component->_steps[step] = int(kept);
        list.components[kept++] = component;
    }
    list.components.resize(kept);
    list.hasHoles = false;
}
