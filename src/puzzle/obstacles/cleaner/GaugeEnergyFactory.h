#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"

class ComboText;
class GaugeEnergyObject;

// Makes and keeps what flies to the gauges, and the texts of combos.
class GaugeEnergyFactory {
public:
    // Those of an event fly to its gauge; the "creation" ones from there to the cell of a new event block.
    enum EType : int {
        CLEANER,
        HALLOWEEN_BOMB,
        HALLOWEEN_BOMB_CREATION,
        CHRISTMAS_BLOCK,
        CHRISTMAS_BLOCK_CREATION,
        SPRING_BLOCK,
        SPRING_BLOCK_CREATION,
        TYPE_COUNT
    };

    void Init(Ref<Transform> container);  // what is pooled waits in the container
    void ReleasePool();                   // ends all flights; destroys as much as the end of the stage asks for

    Ref<GaugeEnergyObject> GetGaugeEnergy(int type);  // null for a type without a template
    void PushGaugeEnergy(Ref<GaugeEnergyObject> energy);

    Ref<ComboText> GetComboText();
    void PushComboText(Ref<ComboText> text);

    static constexpr int PRELOAD_COUNT = 6;
    static constexpr const char* COMBO_TEXT_PATH = "Prefabs/InGame/UI/Combo/ComboText";

private:
    static std::string_view GetPath(int type);

    void Preload();
    void PreLoadEnergy(int type, int count);
    Ref<GaugeEnergyObject> CreateEnergyObject(int type) const;
    Ref<ComboText> CreateComboText() const;

    Ref<Transform> _container;
    std::vector<Ref<ComboText>> _comboTexts;  // a stack
    std::array<std::vector<Ref<GaugeEnergyObject>>, TYPE_COUNT> _energies;
    std::vector<Ref<GaugeEnergyObject>> _activeEnergies;
};
