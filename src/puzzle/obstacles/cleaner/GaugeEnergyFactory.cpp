/*
 * Keeps pools of energy objects, one for each type, and of combo texts, so that play can reuse
 * them instead of instantiating each time. An energy from GetGaugeEnergy is listed in
 * _activeEnergies until PushGaugeEnergy returns it to the pool of its type. ReleasePool clears
 * those still out and, if the handler asks for it, shrinks the pools. Init has to come first, as
 * it sets the container that new and returned objects are placed under.
 */
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"

#include <algorithm>
#include <utility>

#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/StagePool.h"
#include "puzzle/cycle/combos/ComboText.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyObject.h"
#include "stage/events/EventGauge.h"
#include "stage/events/InGameEventManager.h"

// Takes objects off the back until the wanted number is left: with 7 in the pool and 4 kept, the
// last three go. Entries whose object is already gone are only dropped.
template <class T> static void TrimTo(size_t kept, std::vector<Ref<T>>& pool) {
    for (; pool.size() > kept; pool.pop_back())
        if (pool.back()) GameObject::Destroy(pool.back()->gameObject);
}

std::string_view GaugeEnergyFactory::GetPath(int type) {
    // The type is the index, so the order here has to follow the values of the energy types.
    constexpr std::string_view PATHS[TYPE_COUNT] = {
        "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_ScavenserGaugeTrail_0",
        "Prefabs/Ingame/UI/Event/HalloweenEvent/DoubleBomb/DoubleBombGaugeUI_Trail",
        "Prefabs/Ingame/UI/Event/HalloweenEvent/DoubleBomb/DoubleBombGaugeUI_Trail_2",
        "Prefabs/Ingame/UI/Event/EventBlock/Christmas/EventBlockGaugeUI_Trail",
        "Prefabs/Ingame/UI/Event/EventBlock/Christmas/EventBlockGaugeUI_Trail_2",
        "Prefabs/Ingame/UI/Event/EventBlock/Spring_2019/EventBlockGaugeUI_Trail",
        "Prefabs/Ingame/UI/Event/EventBlock/Spring_2019/EventBlockGaugeUI_Trail_2"};
    return type >= 0 && type < TYPE_COUNT ? PATHS[type] : "";
}

void GaugeEnergyFactory::Init(Ref<Transform> container) {
    _container = container;
    Preload();
}

void GaugeEnergyFactory::Preload() {
    // References to destroyed objects would count towards the size and leave the pool short of
    // usable texts.
    std::erase(_comboTexts, nullptr);
    while (int(_comboTexts.size()) <= PRELOAD_COUNT) {
        const Ref<ComboText> text = CreateComboText();
        // The pool doesn't grow when a creation fails, so going on could loop forever.
        if (!text) break;
        _comboTexts.push_back(text);
    }

    PreLoadEnergy(CLEANER, PRELOAD_COUNT);
    if (const EventGauge* gauge = InGameEventManager::it().Gauge())
        for (const EType energy : {gauge->energy, gauge->creation}) PreLoadEnergy(energy, PRELOAD_COUNT);
}

void GaugeEnergyFactory::ReleasePool() {
    // The list is emptied before the walk. If a Clear hands its energy back through
    // PushGaugeEnergy, the erase there then works on the new list and not on the one being walked.
    for (const Ref<GaugeEnergyObject>& energy : std::exchange(_activeEnergies, {}))
        if (energy) energy->Clear();

    const InGameManagerHandler& handler = InGameManagerHandler::it();
    // Unless destruction is asked for, the pools stay whole and serve the next stage.
    if (!handler.DestroyRequired()) return;
    const size_t kept = handler.RemoveAll() ? 0 : PRELOAD_COUNT;
    TrimTo(kept, _comboTexts);
    for (auto& pool : _energies) TrimTo(kept, pool);
}

// Energy

void GaugeEnergyFactory::PreLoadEnergy(int type, int count) {
    auto& pool = _energies[size_t(type)];
    std::erase(pool, nullptr);
    while (int(pool.size()) <= count) {
        const Ref<GaugeEnergyObject> energy = CreateEnergyObject(type);
        if (!energy) return;
        pool.push_back(energy);
    }
}

Ref<GaugeEnergyObject> GaugeEnergyFactory::CreateEnergyObject(int type) const {
    const Ref<Template> plan = Template::Load(GetPath(type));
    const Ref<GaugeEnergyObject> energy = plan ? plan->Instantiate<GaugeEnergyObject>(_container.Get()) : nullptr;
    if (!energy) return nullptr;
    // PushGaugeEnergy reads this type to find the pool, so it has to be set before the object is
    // handed out.
    energy->SetType(type);
    energy->gameObject->SetActive(false);
    return energy;
}

Ref<GaugeEnergyObject> GaugeEnergyFactory::GetGaugeEnergy(int type) {
    // Tested before the pool is looked up, so a type out of range gives null and never indexes
    // _energies.
    if (GetPath(type).empty()) return nullptr;
    Ref<GaugeEnergyObject> energy = TakeLiving(_energies[size_t(type)]);
    if (!energy) energy = CreateEnergyObject(type);
    if (energy) _activeEnergies.push_back(energy);
    return energy;
}

void GaugeEnergyFactory::PushGaugeEnergy(Ref<GaugeEnergyObject> energy) {
    if (!energy) return;
    std::erase(_activeEnergies, energy);
    energy->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    _energies[size_t(energy->Type())].push_back(energy);
}

// Combo texts

Ref<ComboText> GaugeEnergyFactory::CreateComboText() const {
    const Ref<ComboText> text = Template::LoadFor<ComboText>(COMBO_TEXT_PATH)->Instantiate<ComboText>(_container.Get());
    if (text) text->gameObject->SetActive(false);
    return text;
}

Ref<ComboText> GaugeEnergyFactory::GetComboText() {
    const Ref<ComboText> text = TakeLiving(_comboTexts);
    return text ? text : CreateComboText();
}

void GaugeEnergyFactory::PushComboText(Ref<ComboText> text) {
    // A text pushed twice would be in the pool twice and could be handed to two users at once.
    if (!text || std::ranges::find(_comboTexts, text) != _comboTexts.end()) return;
    // Texts in use aren't listed as energies are, so ReleasePool can't reach one that is still
    // showing. While destruction is asked for, it is destroyed on its return instead.
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(text->gameObject);
    text->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    _comboTexts.push_back(text);
}
