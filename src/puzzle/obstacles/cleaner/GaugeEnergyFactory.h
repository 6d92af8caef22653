#pragma once

#include "engine/Object.h"

class ComboText;
class Transform;

// Makes and keeps what flies to the gauges, and the texts of combos.
class GaugeEnergyFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}

    Ref<ComboText> GetComboText() { return nullptr; }
    void PushComboText(Ref<ComboText> /*text*/) {}
};
