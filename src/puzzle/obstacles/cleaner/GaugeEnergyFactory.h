#pragma once

#include <vector>

#include "engine/objects/Component.h"

class ComboText;

// Makes and keeps what flies to the gauges, and the texts of combos.
class GaugeEnergyFactory {
public:
    void Init(Ref<Transform> container);  // what is pooled waits in the container
    void ReleasePool();                   // as far as the end of the stage asks for it

    Ref<ComboText> GetComboText();
    void PushComboText(Ref<ComboText> text);

    static constexpr int PRELOAD_COUNT = 6;
    static constexpr const char* COMBO_TEXT_PATH = "Prefabs/InGame/UI/Combo/ComboText";

private:
    Ref<ComboText> CreateComboText() const;

    Ref<Transform> _container;
    std::vector<Ref<ComboText>> _comboTexts;  // the last one in comes out first
};
