#include "stage/items/InGameItemManager.h"

#include <algorithm>
#include <utility>

#include "app/GameConfig.h"
#include "app/ResourceName.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/records/Item.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "events/tube/EveryoneTubeManager.h"
#include "stage/InGameStarter.h"
#include "stage/items/PTEnums.h"
#include "stage/records/InGameDataManager.h"
#include "storage/LocalDataManager.h"

void InGameItemManager::Clear() {
    const bool isTubeRun = EveryoneTubeManager::it().IsPlaying();
    if (!isTubeRun) _itemUsedCount.clear();
    _redCleanerActive = _redCleanerActive && IsEquipped(PTEnums::INGAME_RED_CLEANER) && !isTubeRun;
}

int InGameItemManager::GetItemUsedCount(int itemId) const {
    const auto used = _itemUsedCount.find(itemId);
    return used == _itemUsedCount.end() ? 0 : used->second;
}

// Boosters chosen before the stage

void InGameItemManager::EquipPassiveItem(int itemId, EEquippedBy source) {
    if (IsEquipped(itemId)) return;
    _equippedItems.push_back({itemId, source});
    if (itemId == PTEnums::INGAME_RED_CLEANER) _redCleanerActive = true;
}

void InGameItemManager::UnequipPassiveItem(int itemId) {
    if (!std::erase_if(_equippedItems, [&](const EquippedItem& item) { return item.itemId == itemId; })) return;
    if (itemId == PTEnums::INGAME_RED_CLEANER) _redCleanerActive = false;
}

void InGameItemManager::ClearEquippedItem() {
    _equippedItems.clear();
    Clear();
}

bool InGameItemManager::IsEquipped(int itemId) const {
    return std::ranges::count(_equippedItems, itemId, &EquippedItem::itemId) > 0;
}

InGameItemManager::EEquippedBy InGameItemManager::GetEquippedItemSource(int itemId) const {
    const auto item = std::ranges::find(_equippedItems, itemId, &EquippedItem::itemId);
    return item == _equippedItems.end() ? EEquippedBy::NONE : item->equippedBy;
}

int InGameItemManager::GetEquippedItemBy(EEquippedBy source) const {
    const auto item = std::ranges::find(_equippedItems, source, &EquippedItem::equippedBy);
    return item == _equippedItems.end() ? -1 : item->itemId;
}

// Not built: their blocks on the board
void InGameItemManager::SetEquippedPassiveItem(std::function<void()> onPlaced) {
    for (const EquippedItem& item : std::exchange(_equippedItems, {})) AddItemUsedCount(item.itemId);
    if (onPlaced) onPlaced();
}

Json InGameItemManager::ConvertEquippedItemToJSON() const {
    if (_equippedItems.empty()) return {};
    Json counts = Json::Object();
    for (const EquippedItem& item : _equippedItems)
        if (IsPaidFromStock(item.itemId)) counts.Set(Text::From(item.itemId), "1");
    return counts;
}

bool InGameItemManager::IsPaidFromStock(int itemId) const {
    const EEquippedBy source = GetEquippedItemSource(itemId);
    const bool isGift = source == EEquippedBy::AD || source == EEquippedBy::FREE_ITEM_BY_POPUP_INDUCE;
    return IsEquipped(itemId) && !isGift && !ServerModel::Instance().InfinityItemChecker->IsActive(itemId);
}

int InGameItemManager::OwnedCount(int itemId) {
    for (const auto& [id, item] : ServerModel::Instance().item_set)
        if (item->item_id == itemId && item->count > 0) return item->count;
    return 0;
}

// Locks

const std::vector<InGameItemManager::Unlock>& InGameItemManager::UnlockLevels() const {
    if (!_itemUnlockLevel.empty()) return _itemUnlockLevel;
    const std::string levels = ExtensionMethod::Get(Statics::Instance().systems, ESystem::INGAME_ITEM_UNLOCK_LEVEL,
                                                    "3001:16,3002:20,3003:23,3004:16,3011:12");
    for (const auto& entry : Text::Split(levels, ',')) {
        const auto parts = Text::Split(entry, ':');
        if (parts.size() != 2) continue;
        const Unlock unlock{ExtensionMethod::IntValue(parts[0]), ExtensionMethod::IntValue(parts[1])};
        if (std::ranges::count(_itemUnlockLevel, unlock.itemId, &Unlock::itemId) == 0)
            _itemUnlockLevel.push_back(unlock);
        else Log::Warning("InGameItemManager::Duplicate data in System::INGAME_ITEM_UNLOCK_LEVEL");
    }
    return _itemUnlockLevel;
}

int InGameItemManager::GetItemUnlockStage(int itemId) const {
    const auto& levels = UnlockLevels();
    const auto unlock = std::ranges::find(levels, itemId, &Unlock::itemId);
    return unlock == levels.end() ? -1 : unlock->stage;
}

// On its own stage a booster is still locked: its tutorial opens it. Who owns none gets no tutorial, and so no lock.
bool InGameItemManager::IsLockedItem(int itemId) const {
    if (GameConfig::INGAME_TESTER || InGameStarter::IsHighLevel()) return false;
    if (IsNotAllowedItem(itemId)) return true;
    const int unlock = GetItemUnlockStage(itemId);
    const int stage = ResourceName::GetReverseStageID(InGameDataManager::it().CurrentStageId());
    if (unlock < 1 || (itemId == PTEnums::INGAME_FERROW && stage >= unlock)) return false;
    return stage <= unlock && OwnedCount(itemId) > 0 && !IsTutorialProcessed(itemId);
}

bool InGameItemManager::HasItemTutorialAt(int episode, int stage) const {
    for (int item = PTEnums::INGAME_ZUDAVU; item <= PTEnums::INGAME_RED_CLEANER; ++item)
        if (episode == 1 && GetItemUnlockStage(item) == stage) return true;
    return false;
}

int InGameItemManager::GetPassiveItemTutorialIdByLevel(int stage) const {
    for (const Unlock& unlock : UnlockLevels())
        if (unlock.stage == stage && unlock.itemId != PTEnums::INGAME_FERROW && unlock.itemId != AX)
            return unlock.itemId;
    return -1;
}

static std::string TutorialKey(int itemId) { return Text::Format("{0}_{1}", "LOCAL_DATA_KEY_TUTO_PROCESSED", itemId); }

bool InGameItemManager::IsTutorialProcessed(int itemId) {
    return LocalDataManager::Instance().GetUserData<bool>(TutorialKey(itemId));
}

void InGameItemManager::SetTutorialProcessed(int itemId) {
    LocalDataManager::Instance().SetUserData<bool>(TutorialKey(itemId), true, true);
}
