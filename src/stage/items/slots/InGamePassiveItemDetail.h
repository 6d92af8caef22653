#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "stage/items/InGameItemManager.h"

class Animator;
class Image;
class InGameItemLockedSpineObject;
class InGameItemUIAnim;
class Label;

// Published whenever a booster is put back, and when Ferrow's is chosen.
struct InGamePassiveItemDetail_SelectItem {
    int itemId;
    bool isSelected;
};

// One booster in the popup before a stage. It is locked, owned, to be bought, chosen, or endless for a time; each of
// these is a button as large as the slot, with its own badge.
class InGamePassiveItemDetail : public QORBehaviour {
public:
    void Init(int itemId, bool isRestartPopup, std::function<void()> closeForShop);
    void Clear();
    void SetTouchable(bool touchable) { _touchable = touchable; }

    void SelectItem(InGameItemManager::EEquippedBy source);
    void UnselectItem();
    void UnlockItem(std::function<void()> onUnlocked);

    bool IsTutorialMode = false;  // the tutorial hears when it is chosen

    void Describe(Fields& field) override;

private:
    using EEquippedBy = InGameItemManager::EEquippedBy;

    static constexpr const char* PREFAB_PATH_LOCKED_SPINE = "Prefabs/UI/Popup/InGame/Contents/InGameItemLockedObject";

    void Refresh();  // when the player has more of it or less, or it is endless by now
    int Owned() const { return InGameItemManager::OwnedCount(_itemId); }
    void SetButton(int itemId, bool isLocked, bool isFirstDisplay);
    void ShowLock();
    void ShowChoice(bool isSelected);
    void DisplaySelectedButton();
    static void DisplaySound(int itemId);
    bool IsShownLocked() const;

    bool IsEndless() const;
    bool SetInfinityItem(int itemId, bool isGreyed);  // false when the booster isn't endless
    Routine Co_InfinityItemTime(int itemId);
    void ReleaseInfinityItem();

    void OnClickedButton();
    void OnClickLocked();
    void OpenShop();
    bool IsItemToCancelFreeItem() const;
    void AlertFreeItemCancel();

    Ref<InGameItemUIAnim> _anim;
    Ref<Image> IMG_base_selected, IMG_base_normal;
    Ref<Button> BTN_lock_cover, BTN_selected, BTN_buy, BTN_count_base, BTN_infinity;
    Ref<Label> TXT_item_count;
    Ref<Animator> ani_lock_balloon;
    Ref<Label> TXT_unlock_stage;  // in the balloon
    Ref<GameObject> OBJ_lockedUntil;
    Ref<Label> TXT_lockedUntil;  // below the slot
    Ref<GameObject> OBJ_infinityItem;
    Ref<Label> TXT_infinityItemTime;
    Ref<Image> IMG_infinityTimeBgEnabled, IMG_infinityTimeBgDisabled;
    Ref<InGameItemLockedSpineObject> _ingameItemLockedSpineObject;

    bool IsLocked() const;

    int _itemId = 0;
    bool _touchable = true, _isRestartPopup = false;
    bool _isUnlocked = false;  // while it was shown
    EEquippedBy _isEquippedBy = EEquippedBy::NORMAL;
    std::function<void()> _onCloseCallback;
    RoutineHandle _timer;
};
