#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/listeners/ObserverManager.h"
#include "engine/Single.h"
#include "engine/objects/Routine.h"
#include "engine/values/Json.h"

class InGameItemEffector;
class InGameItemTamsin;

// The boosters of a stage: those that were chosen before it, and the one that is armed for the next touch.
// It also knows when Tamsin helps. Players know the Zudavu as the rolling pins, the Skunk as the flour bag and the ax
// as the hammer.
class InGameItemManager : public Object, public IHashReceiver {
public:
    enum class EEquippedBy {
        NONE,
        NORMAL,
        AD,
        POPUP_INDUCE,
        FREE_ITEM_BY_POPUP_INDUCE,
        ENDLESS,  // it chose itself while it was endless; the player hasn't asked to pay for it
    };
    struct EquippedItem {
        int itemId;
        EEquippedBy equippedBy;
    };

    static constexpr int ITEM_ENABLE_INDEX_SUB_ID = 9999;  // a stage's cells for any booster are listed under it

    static InGameItemManager& it() { return Single<InGameItemManager>(); }

    InGameItemManager();
    ~InGameItemManager() override;

    void Init();
    void Clear();  // what is chosen for the next stage stays
    void SetUsable(bool usable) { _itemUsable = usable; }
    bool IsEffectDisplaying() const { return _isDisplaying; }         // the board takes no touches meanwhile
    InGameItemEffector* Effector() const { return _effector.get(); }  // null outside a stage

    // The armed booster.
    int ActiveItem() const { return _activeItem; }  // its item id, -1 when none is armed
    bool ActivateItem(int itemId);                  // true when it is armed now; a second time disarms it
    void DeactiveItem() { _activeItem = -1; }
    void CancelClickPangEffect();  // disarms it, and the display shows so
    bool CheckRemovableByItem(int cell) const;
    void UseActiveItem(int itemId, int cell);  // it stays armed when it can't hit there

    // The ax.
    static bool CheckRemovableByRemoveAtItem(int cell);
    static int GetAxCount();  // hits of one use
    void DisplayAxItem(int cell, int count, bool isFreeUse);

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
    void SetEquippedPassiveItem(std::function<void()> onPlaced);  // uses them up: their blocks come onto the board
    int GetPassiveItemTarget(int itemId, const std::vector<int>& excluded) const;  // -1 when there is no room
    static int GetBlockTypeByItemId(int itemId);                                   // -1 for one without a block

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

    void UseItem(int itemId);  // counts it, and disarms
    void AddItemUsedCount(int itemId) { ++_itemUsedCount[itemId]; }
    int GetItemUsedCount(int itemId) const;
    bool IsUsedItem(int itemId) const { return GetItemUsedCount(itemId) > 0; }
    bool HasUsedItemBefore() const { return !_itemUsedCount.empty(); }

    // The stage that introduces a booster, -1 when none does.
    bool HasItemTutorialAt(int episode, int stage) const;
    int GetItemTutorialLevelByItemId(int itemId) const { return GetItemUnlockStage(itemId); }
    int GetPassiveItemTutorialIdByLevel(int stage) const;
    static bool HasItemTutorialByItemId(int itemId);
    static bool IsTutorialProcessed(int itemId);
    static void SetTutorialProcessed(int itemId);

    // Tamsin comes in with the move that makes her help due, and throws when the board has come to rest.
    InGameItemTamsin* TamsinItem() const { return _tamsinItem.get(); }  // null outside a stage
    bool IsTurnToCreateTamsinItem() const;
    int GetTamsinEventTurnCount() const;  // the used turns at which she throws; -1 when she has nothing to throw
    void SetTamsinItem(int blockType, int count, int ratio);
    void DisplayTamsinSupporter();
    void CreateTamsinItem(std::function<void()> onLanded);

    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;

private:
    static constexpr float AX_SWING_TIME = 0.1f, AX_DEFAULT_PAUSE = 0.3f;  // seconds to a hit, and after it
    static constexpr int AX_MOST_LOOKS = 10;         // how often a cell that is being refilled is tried again
    static constexpr float AX_LOOK_INTERVAL = 0.1f;  // seconds

    struct Unlock {
        int itemId, stage;
    };
    const std::vector<Unlock>& UnlockLevels() const;

    void CreatePassiveSpecialBlock();
    static int GetSummonCount(int blockType);
    Routine Co_DisplayAx(int cell, int count, bool isFreeUse);
    static Routine Co_WaitForNextHit(int cell);
    static float GetAxDelayTime(int blockType);
    static void OnUsedAxItem(int cell);
    static void RequestItemUseCall();

    int _activeItem = -1;
    bool _isDisplaying = false, _itemUsable = true;
    int _usedTurnSeen = 0;  // at the last turn update
    std::function<void()> _passiveItemCreated;
    Owned<InGameItemEffector> _effector;
    Owned<InGameItemTamsin> _tamsinItem;
    std::vector<EquippedItem> _equippedItems;
    bool _redCleanerActive = false;
    std::set<int> _notAllowedItems;
    std::map<int, int> _itemUsedCount;
    mutable std::vector<Unlock> _itemUnlockLevel;  // read at its first use
};
