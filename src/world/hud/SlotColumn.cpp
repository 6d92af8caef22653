#include "world/hud/SlotColumn.h"

#include <algorithm>

#include "engine/templates/Template.h"
#include "locale/FontChanger.h"

Ref<GameObject> SlotEntry::Create(const std::string& templatePath) {
    const auto plan = Template::Load(templatePath);
    if (!plan) return nullptr;
    const auto object = plan->Instantiate();
    object->GetOrAddComponent<FontChanger>();
    return object;
}

void SlotColumn::OnEnable() {
    Arrange();
    Play();
}

void SlotColumn::Add(SlotEntry& entry) {
    entry.transform->SetParent(transform, Transform::EKeep::LOCAL);  // also without a slot it outlives the scene
    _entries.push_back(&entry);
    Arrange();
    Play();
}

void SlotColumn::Remove(SlotEntry& entry) {
    GameObject::Destroy(Ref<GameObject>(entry.gameObject));
    Arrange();
    Play();
}

void SlotColumn::Arrange() {
    std::erase_if(_entries, [](const auto& entry) { return !entry; });
    std::ranges::stable_sort(_entries, {}, [](const auto& entry) { return entry->GetOrder(); });
    size_t left = 0, right = 0;
    for (const auto& entry : std::vector(_entries)) {
        const auto& slots = entry->IsOnTheRight() ? _rightSlots : _leftSlots;
        const size_t index = entry->IsOnTheRight() ? right++ : left++;
        const bool hasSlot = index < slots.size() && slots[index];
        if (hasSlot) {
            entry->transform->SetParent(slots[index].Get(), Transform::EKeep::LOCAL);
            entry->OnPlaced(int(index) + 1);
        }
        entry->transform->SetLocalPosition({});
        entry->transform->SetLocalScale(1);
        entry->gameObject->SetActive(hasSlot);
    }
}

void SlotColumn::Play() {
    Stop();
    if (gameObject->IsActive() && !_entries.empty()) StartRoutine(Co_Update(), UPDATE_KEY);
}

Routine SlotColumn::Co_Update() {
    while (true) {
        for (const auto& entry : std::vector(_entries.rbegin(), _entries.rend()))
            if (entry && !entry->Refresh() && entry) GameObject::Destroy(Ref<GameObject>(entry->gameObject));
        co_await NextFrame();
        if (std::ranges::any_of(_entries, [](const auto& entry) { return !entry; })) Arrange();
        co_await Seconds(1);
    }
}
