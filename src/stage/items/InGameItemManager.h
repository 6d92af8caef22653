#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/Single.h"
#include "engine/values/Json.h"

// The boosters of a stage: those that were chosen before it, and the one that is armed for the next touch.
// Not built: the ax, Tamsin's help, and what the chosen boosters do on the board
class InGameItemManager {
public:
    enum class EEquippedBy { NONE, NORMAL, AD, POPUP_INDUCE, FREE_ITEM_BY_POPUP_INDUCE };
    struct EquippedItem {
        int itemId;
        EEquippedBy equippedBy;
    };

    static constexpr int AX = 3011, PLUS_TURN = 10001;     // item ids; the second is five more turns after a failure
    static constexpr int ITEM_ENABLE_INDEX_SUB_ID = 9999;  // a stage's cells for any booster are listed under it

    static InGameItemManager& it() { return Single<InGameItemManager>(); }

    void Init() {}
    void Clear();  // what is chosen for the next stage stays
    void SetUsable(bool /*usable*/) {}

    // The armed booster.
    int ActiveItem() const { return -1; }                // its item id, -1 when none is armed
    bool ActivateItem(int /*itemId*/) { return false; }  // a second time disarms it
    void CancelClickPangEffect() {}                      // disarms it
    void UseActiveItem(int /*itemId*/, int /*cell*/) {}
    bool IsEffectDisplaying() const { return false; }

    // Boosters chosen before the stage.
    void EquipPassiveItem(int itemId, EEquippedBy source);  // one that is equipped keeps its source
    void UnequipPassiveItem(int itemId);
    void ClearEquippedPassiiveItem() { _equippedItems.clear(); }
    void ClearEquippedItem();  // with all else of the stage
    const std::vector<EquippedItem>& EquippedPassiveItems() const { return _equippedItems; }
    bool HasEquippedPassiveItem() const { return !_equippedItems.empty(); }
    bool IsEquipped(int itemId) const;
    EEquippedBy GetEquippedItemSource(int itemId) const;
    int GetEquippedItemBy(EEquippedBy source) const;  // -1 when there is none
    int GetEquippedItemByAds() const { return GetEquippedItemBy(EEquippedBy::AD); }
    int GetEquippedFreeItemByPopupInduce() const { return GetEquippedItemBy(EEquippedBy::FREE_ITEM_BY_POPUP_INDUCE); }
    bool RedCleanerActive() const { return _redCleanerActive; }
    void SetEquippedPassiveItem(std::function<void()> onPlaced);  // uses them up

    // What they cost.
    Json ConvertEquippedItemToJSON() const;  // counts by item id; none when nothing is equipped
    bool IsPaidFromStock(int itemId) const;  // it is equipped, and neither a gift nor endless
    static int OwnedCount(int itemId);

    // What a stage forbids, and what the player hasn't reached yet.
    void SetAllowedPassiveItem() { _notAllowedItems.clear(); }
    void AddNotAllowedItem(int itemId) { _notAllowedItems.insert(itemId); }
    bool IsNotAllowedItem(int itemId) const { return _notAllowedItems.contains(itemId); }
    int GetItemUnlockStage(int itemId) const;  // -1 when it has none
    bool IsLockedItem(int itemId) const;

    void UseItem(int itemId) { AddItemUsedCount(itemId); }
    void AddItemUsedCount(int itemId) { ++_itemUsedCount[itemId]; }
    int GetItemUsedCount(int itemId) const;
    bool HasUsedItemBefore() const { return !_itemUsedCount.empty(); }

    // The stage that introduces a booster, -1 when none does.
    bool HasItemTutorialAt(int episode, int stage) const;
    int GetItemTutorialLevelByItemId(int itemId) const { return GetItemUnlockStage(itemId); }
    int GetPassiveItemTutorialIdByLevel(int stage) const;
    static bool IsTutorialProcessed(int itemId);
    static void SetTutorialProcessed(int itemId);

private:
    struct Unlock {
        int itemId, stage;
    };
    const std::vector<Unlock>& UnlockLevels() const;

    std::vector<EquippedItem> _equippedItems;
    bool _redCleanerActive = false;
    std::set<int> _notAllowedItems;
    std::map<int, int> _itemUsedCount;
    mutable std::vector<Unlock> _itemUnlockLevel;  // read at its first use
};
