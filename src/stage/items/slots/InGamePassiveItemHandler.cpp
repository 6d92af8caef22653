/*
 * Passes calls on to a row of slots, either to all of them or to the one that shows a given item.
 * Init numbers the slots in their order in _items, and GetItemDetail relies on the same numbering
 * to find a slot again. The calls for a single item go through it and cope with an id outside the
 * row.
 */
#include "stage/items/slots/InGamePassiveItemHandler.h"

#include "data/PTEnums.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Transform.h"
#include "engine/values/Fields.h"
#include "stage/items/slots/InGamePassiveItemDetail.h"
#include "stage/tutorials/InGameItemTutorial.h"

COMPONENT(InGamePassiveItemHandler);

void InGamePassiveItemHandler::Describe(Fields& field) { field("slot", _items); }

void InGamePassiveItemHandler::Init(bool isRestartPopup, const std::function<void()>& closeForShop) {
    // The order of _items decides which slot shows which item; a slot moved within the list shows
    // another booster.
    int itemId = PTEnums::INGAME_NORMAL_ITEM_START;
    for (const auto& slot : _items) slot->Init(itemId++, isRestartPopup, closeForShop);
}

void InGamePassiveItemHandler::Clear() {
    for (const auto& slot : _items) slot->Clear();
}

void InGamePassiveItemHandler::UnselectAll() {
    for (const auto& slot : _items) slot->UnselectItem();
}

void InGamePassiveItemHandler::SetTouchable(bool touchable) {
    for (const auto& slot : _items) slot->SetTouchable(touchable);
}

Ref<InGamePassiveItemDetail> InGamePassiveItemHandler::GetItemDetail(int itemId) const {
    // With a row that starts at 3001, id 3003 gives index 2. An id below the start gives a
    // negative index, and so no slot.
    const int index = itemId - PTEnums::INGAME_NORMAL_ITEM_START;
    return index >= 0 && index < int(_items.size()) ? _items[size_t(index)] : nullptr;
}

void InGamePassiveItemHandler::SetTouchable(int itemId, bool touchable) {
    if (const auto slot = GetItemDetail(itemId)) slot->SetTouchable(touchable);
}

void InGamePassiveItemHandler::SetTutorialMode(int itemId) {
    const auto slot = GetItemDetail(itemId);
    if (!slot) return;
    InGameItemTutorial::Lift(*slot->gameObject, 2);
    slot->IsTutorialMode = true;
}

void InGamePassiveItemHandler::UnlockItem(int itemId, std::function<void()> onUnlocked) {
    if (const auto slot = GetItemDetail(itemId)) slot->UnlockItem(std::move(onUnlocked));
    else if (onUnlocked) onUnlocked();
}

Vector3 InGamePassiveItemHandler::GetItemPosition(int itemId) const {
    const auto slot = GetItemDetail(itemId);
    return slot ? slot->transform->Position() : Vector3();
}
