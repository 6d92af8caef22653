#pragma once

#include <functional>
#include <string>

#include "engine/Single.h"
#include "engine/values/Json.h"

// The boosters of a stage: those that were chosen before it, and the one that is armed for the next touch.
// Not built: boosters
class InGameItemManager {
public:
    enum class EEquippedBy { NONE, NORMAL, AD, POPUP_INDUCE, FREE_ITEM_BY_POPUP_INDUCE };

    static constexpr int AX = 3011, PLUS_TURN = 10001;  // item ids; the second is five more turns after a failure

    static InGameItemManager& it() { return Single<InGameItemManager>(); }

    void Init() {}
    void Clear() {}
    void SetUsable(bool /*usable*/) {}

    // The armed booster.
    int ActiveItem() const { return -1; }                // its item id, -1 when none is armed
    bool ActivateItem(int /*itemId*/) { return false; }  // a second time disarms it
    void CancelClickPangEffect() {}                      // disarms it
    void UseActiveItem(int /*itemId*/, int /*cell*/) {}
    bool IsEffectDisplaying() const { return false; }

    // Boosters chosen before the stage.
    void EquipPassiveItem(int /*itemId*/, EEquippedBy /*source*/) {}
    void ClearEquippedPassiiveItem() {}
    bool IsEquipped(int /*itemId*/) const { return false; }
    bool RedCleanerActive() const { return false; }
    Json ConvertEquippedItemToJSON() const { return {}; }  // what the start of the stage costs; none when nothing
    void SetEquippedPassiveItem(std::function<void()> onPlaced) {
        if (onPlaced) onPlaced();
    }

    // What a stage forbids.
    void SetAllowedPassiveItem() {}  // nothing
    void AddNotAllowedItem(int /*itemId*/) {}
    bool IsLockedItem(int /*itemId*/) const { return true; }

    void UseItem(int /*itemId*/) {}
    int GetItemUsedCount(int /*itemId*/) const { return 0; }
    bool HasUsedItemBefore() const { return false; }

    // The stage that introduces a booster, -1 when none does.
    bool HasItemTutorialAt(int /*episode*/, int /*stage*/) const { return false; }
    int GetItemTutorialLevelByItemId(int /*itemId*/) const { return -1; }
    int GetPassiveItemTutorialIdByLevel(int /*stage*/) const { return -1; }
};
