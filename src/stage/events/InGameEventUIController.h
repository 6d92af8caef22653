#pragma once

#include "engine/Math.h"
#include "engine/objects/Component.h"

class EventBlockGaugeUI;

// What a live event shows on the stage display.
// Not built: events in a stage
class InGameEventUIController : public Object {
public:
    void Init(Transform& /*canvas*/) {}  // builds its gauge there
    void Clear() {}

    Routine Co_ShowUI() { co_return; }
    Routine Co_HideUI() { co_return; }
    bool IsStable() const { return true; }

    Ref<EventBlockGaugeUI> EventGaugeUI() const { return nullptr; }
    bool IsEventBlockGaugeActive() const { return false; }
    Vector3 GetEventBlockGaugePos() const { return {}; }
    void UpdateEventBlockGauge(int /*count*/) {}
    void MoveEventBlockGaugeToScene(float /*seconds*/) {}
};
