/*
 * Shows one booster's slot and turns taps into a choice, a visit to the shop or a hint about the
 * lock. InGameItemManager holds the choice; the slot remembers the item's id and the source it was
 * equipped by. Init drops a choice that no longer holds and calls SetButton, which draws the lock,
 * the choice and the endless time, in that order. Later changes come through Refresh,
 * OnClickedButton and a routine that counts the endless time down. Clear takes back the handlers,
 * the subscription and the routines.
 */
#include "stage/items/slots/InGamePassiveItemDetail.h"

#include "data/ItemExtension.h"
#include "data/PTEnums.h"
#include "data/TimeManager.h"
#include "data/model/GoodsSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "device/AnalyticsManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/templates/Template.h"
#include "locale/ProjectExtensions.h"
#include "shop/PopupPassiveItemShop.h"
#include "sound/SoundManager.h"
#include "stage/items/slots/InGameItemLockedSpineObject.h"
#include "stage/items/slots/InGameItemUIAnim.h"
#include "stage/popups/PopupInGameLoseFerrow.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/tutorials/InGameItemTutorial.h"
#include "ui/popup/PopupManager.h"

COMPONENT(InGamePassiveItemDetail);

void InGamePassiveItemDetail::Describe(Fields& field) {
    FIELDS(field, _anim, IMG_base_selected, IMG_base_normal, BTN_lock_cover, BTN_selected, BTN_buy, BTN_count_base,
           TXT_item_count, ani_lock_balloon, TXT_unlock_stage, OBJ_lockedUntil, TXT_lockedUntil, OBJ_infinityItem,
           TXT_infinityItemTime, IMG_infinityTimeBgEnabled, IMG_infinityTimeBgDisabled, BTN_infinity);
}

void InGamePassiveItemDetail::Init(int itemId, bool isRestartPopup, std::function<void()> closeForShop) {
    _itemId = itemId;
    _isRestartPopup = isRestartPopup;
    _onCloseCallback = std::move(closeForShop);
    MessageBroker::Unsubscribe<MessageGoods>(*this);  // a popup may fill its slots again
    MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { Refresh(); });

    // A choice outlives the popup. Since then the stock or the endless time may have run out.
    InGameItemManager& items = InGameItemManager::it();
    const bool isLocked = IsLocked();
    const bool isOver = items.GetEquippedItemSource(itemId) == EEquippedBy::ENDLESS && !IsEndless();
    // An empty stock ends only a choice that is paid from it; one from another source stays.
    if (isLocked || isOver || (Owned() == 0 && items.IsPaidFromStock(itemId))) items.UnequipPassiveItem(itemId);
    SetButton(itemId, isLocked, true);

    BTN_lock_cover->onClick = [this] { OnClickLocked(); };
    for (const auto& button : {BTN_count_base, BTN_buy, BTN_selected, BTN_infinity})
        button->onClick = [this] { OnClickedButton(); };
}

void InGamePassiveItemDetail::Clear() {
    for (const auto& button : {BTN_lock_cover, BTN_count_base, BTN_buy, BTN_selected, BTN_infinity})
        button->onClick = nullptr;
    MessageBroker::Unsubscribe<MessageGoods>(*this);
    // The countdown would otherwise go on writing to a slot that has been cleared.
    StopAllRoutines();
}

// What it shows

// A reward may renew all slots in the middle of the tutorial that unlocks one.
bool InGamePassiveItemDetail::IsLocked() const { return !_isUnlocked && InGameItemManager::it().IsLockedItem(_itemId); }

// Compares what the slot shows with the current stock and endless state. A message that changes
// neither leaves the slot as it is. When the count goes from 0 to 2, say, the label still reads 0,
// and the slot is drawn again.
void InGamePassiveItemDetail::Refresh() {
    const bool isUpToDate =
        TXT_item_count->GetText() == Text::From(Owned()) && OBJ_infinityItem->IsActiveSelf() == IsEndless();
    if (!isUpToDate) SetButton(_itemId, IsLocked(), false);
}

void InGamePassiveItemDetail::SetButton(int itemId, bool isLocked, bool isFirstDisplay) {
    const InGameItemManager& items = InGameItemManager::it();
    const bool isSelected = !isLocked && items.IsEquipped(itemId);
    // Has to come before ShowChoice, which reads the lock from this cover.
    BTN_lock_cover->gameObject->SetActive(isLocked);
    if (isLocked) ShowLock();
    if (isSelected) _isEquippedBy = items.GetEquippedItemSource(itemId);
    // A refresh skips this, so a change in stock doesn't by itself start the picture's loop again.
    if (isFirstDisplay) _anim->Init(isLocked, isSelected);
    ShowChoice(isSelected);

    // A refresh may come while the last countdown still runs, and two of them would write to the
    // same label.
    StopRoutine(_timer);
    // A locked slot and one in the tutorial show their endless time in grey. Neither is chosen by
    // itself here, but the time still counts down.
    if (!SetInfinityItem(itemId, isLocked || IsTutorialMode)) return;
    if (!isLocked && !IsTutorialMode) SelectItem(EEquippedBy::ENDLESS);
    // ShowChoice may just have switched this button on. An endless booster has BTN_infinity for
    // its taps instead.
    BTN_selected->gameObject->SetActive(false);
    _timer = StartRoutine(Co_InfinityItemTime(itemId));
}

void InGamePassiveItemDetail::ShowLock() {
    // Made at the first lock and kept, since a refresh or another Init leads here again.
    if (!_ingameItemLockedSpineObject) {
        _ingameItemLockedSpineObject = Template::Load(PREFAB_PATH_LOCKED_SPINE)
                                           ->Instantiate<InGameItemLockedSpineObject>(BTN_lock_cover->transform);
        _ingameItemLockedSpineObject->transform->SetAsFirstSibling();
    }
    const InGameItemManager& items = InGameItemManager::it();
    const int stage = items.GetItemUnlockStage(_itemId);
    TXT_unlock_stage->SetText(ProjectExtensions::Locale("BOOSTER_OPENS_AT", stage));
    TXT_lockedUntil->SetText(ProjectExtensions::Locale("STAGE_NUMBER", stage));
    OBJ_lockedUntil->SetActive(!items.IsNotAllowedItem(_itemId));
    ani_lock_balloon->gameObject->SetActive(false);
}

// At most one of the three buttons is shown. A booster that isn't chosen gets BTN_buy with 0 in
// stock and BTN_count_base with 2; a locked one gets neither.
void InGamePassiveItemDetail::ShowChoice(bool isSelected) {
    const bool showsStock = !isSelected && !IsShownLocked();
    IMG_base_selected->gameObject->SetActive(isSelected);
    IMG_base_normal->gameObject->SetActive(!isSelected);
    BTN_selected->gameObject->SetActive(isSelected);
    BTN_buy->gameObject->SetActive(showsStock && Owned() == 0);
    BTN_count_base->gameObject->SetActive(showsStock && Owned() > 0);
    TXT_item_count->SetText(Text::From(Owned()));
}

bool InGamePassiveItemDetail::IsShownLocked() const { return BTN_lock_cover->gameObject->IsActiveSelf(); }

// An endless booster

bool InGamePassiveItemDetail::IsEndless() const {
    return ServerModel::Instance().InfinityItemChecker->IsActive(_itemId);
}

// The time left is asked for by the item's group, whereas IsEndless asks by the item's id.
static TimeSpan EndlessTimeLeft(int itemId) {
    const auto group = ItemExtension::ConvertItemIdToItemGroupKey(itemId);
    return ServerModel::Instance().InfinityItemChecker->GetLeftTime(group);
}

// Grey also hides BTN_infinity, so that taps don't reach the slot through it.
bool InGamePassiveItemDetail::SetInfinityItem(int itemId, bool isGreyed) {
    const bool isEndless = IsEndless();
    OBJ_infinityItem->SetActive(isEndless);
    if (!isEndless) return false;
    TXT_infinityItemTime->SetText(TimeManager::GetRemainTimeString(EndlessTimeLeft(itemId)));
    TXT_infinityItemTime->outlineWidth = isGreyed ? 0 : 1.5f;
    TXT_infinityItemTime->color = isGreyed ? Color{0.49f, 0.46f, 0.41f, 1} : Color{1, 1, 1, 1};
    IMG_infinityTimeBgEnabled->gameObject->SetActive(!isGreyed);
    IMG_infinityTimeBgDisabled->gameObject->SetActive(isGreyed);
    BTN_infinity->gameObject->SetActive(!isGreyed);
    return true;
}

// Asks for the time left anew each second instead of counting down by itself, so a change to it
// shows at the next step. When nothing is left, the booster is put back.
Routine InGamePassiveItemDetail::Co_InfinityItemTime(int itemId) {
    for (TimeSpan left; (left = EndlessTimeLeft(itemId)) > TimeSpan();) {
        TXT_infinityItemTime->SetText(TimeManager::GetRemainTimeString(left));
        co_await Seconds(1);
    }
    ReleaseInfinityItem();
}

// The countdown runs on locked slots too. There UnselectItem leaves the picture alone, so the lock
// stays in view.
void InGamePassiveItemDetail::ReleaseInfinityItem() {
    UnselectItem();
    OBJ_infinityItem->SetActive(false);
}

// Choosing

void InGamePassiveItemDetail::OnClickedButton() {
    // An endless booster that is equipped can't be put back with a tap.
    if (!_touchable || (IsEndless() && InGameItemManager::it().IsEquipped(_itemId))) return;
    // Without BTN_selected the tap is a choice. With none in stock it opens the shop, with some in
    // stock it equips one as NORMAL, and an endless booster is equipped as ENDLESS whatever the
    // stock.
    if (!BTN_selected->gameObject->IsActiveSelf()) {
        if (BTN_buy->gameObject->IsActiveSelf() && !IsEndless()) return OpenShop();
        return SelectItem(IsEndless() ? EEquippedBy::ENDLESS : EEquippedBy::NORMAL);
    }
    // A booster bought in an offer asks before it is put back, as long as the free one is
    // equipped. The free one itself ignores the tap.
    if (IsItemToCancelFreeItem()) AlertFreeItemCancel();
    else if (_isEquippedBy != EEquippedBy::FREE_ITEM_BY_POPUP_INDUCE) UnselectItem();
}

void InGamePassiveItemDetail::SelectItem(EEquippedBy source) {
    DisplaySelectedButton();
    InGameItemManager::it().EquipPassiveItem(_itemId, source);
    // The source is read back from the manager, so that the slot goes by what is recorded there
    // and not by what was asked for.
    _isEquippedBy = InGameItemManager::it().GetEquippedItemSource(_itemId);
    if (IsTutorialMode) MessageBroker::Publish(InGameItemTutorial::InGameItemTutoMsg{_itemId});
    // Takes the grey off an endless booster that has just been chosen in the tutorial. For one
    // that isn't endless it only hides the badge.
    SetInfinityItem(_itemId, false);
    DisplaySound(_itemId);
    if (_itemId == PTEnums::INGAME_FERROW) MessageBroker::Publish(InGamePassiveItemDetail_SelectItem{_itemId, true});
}

void InGamePassiveItemDetail::DisplaySelectedButton() {
    _anim->DisplaySelectAnimation();
    ShowChoice(true);
}

void InGamePassiveItemDetail::DisplaySound(int itemId) {
    if (itemId == PTEnums::INGAME_ZUDAVU) SoundManager::Instance().PlaySFX("Object_Zudavu_Pang");
    if (itemId == PTEnums::INGAME_RED_CLEANER) SoundManager::Instance().PlaySFX("Object_RobotVacuum_Pang");
}

// Doesn't ask whether the booster was chosen: the manager is called and the message goes out
// either way.
void InGamePassiveItemDetail::UnselectItem() {
    if (!IsShownLocked()) _anim->DisplayUnselectAnimation();
    ShowChoice(false);
    _isEquippedBy = EEquippedBy::NONE;
    InGameItemManager::it().UnequipPassiveItem(_itemId);
    MessageBroker::Publish(InGamePassiveItemDetail_SelectItem{_itemId, false});
}

// The free booster of an offer goes with the one that was bought.
bool InGamePassiveItemDetail::IsItemToCancelFreeItem() const {
    return _isEquippedBy == EEquippedBy::POPUP_INDUCE && InGameItemManager::it().GetEquippedFreeItemByPopupInduce() > 0;
}

void InGamePassiveItemDetail::AlertFreeItemCancel() {
    PopupInGameLoseFerrow::Ask([] {
        // The start popup may be closed by the time the player answers; then nothing is put back.
        if (const auto popup = PopupManager::Instance().GetPopup<PopupInGameStart>()) popup->UnselectAllItems();
    });
}

void InGamePassiveItemDetail::OpenShop() {
    using Shop = PopupPassiveItemShop;
    // The owner hears of it before the shop is reserved, and can make way for it.
    if (_onCloseCallback) _onCloseCallback();
    AnalyticsManager::ItemShop(AnalyticsManager::Path::START);
    PopupManager::Instance().Reserve<Shop>(
        {{Shop::EParam::ITEM_ID, _itemId}, {Shop::EParam::OPEND_BY_RESTART_POPUP, _isRestartPopup}},
        Shop::ReturnFromShop);
}

// The lock

void InGamePassiveItemDetail::OnClickLocked() {
    if (!_touchable) return;
    ani_lock_balloon->gameObject->SetActive(true);
    ani_lock_balloon->Play("show");
    SoundManager::Instance().PlaySFX("UI_SpecialBlock_Lock");
}

// Opens the slot for good: _isUnlocked keeps later calls of IsLocked false, even if the manager
// still counts the item as locked. onUnlocked runs last, when the slot is drawn as open.
void InGamePassiveItemDetail::UnlockItem(std::function<void()> onUnlocked) {
    InGameItemManager::it().UnequipPassiveItem(_itemId);
    const auto showOpen = [this, onUnlocked] {
        _isUnlocked = true;
        SetButton(_itemId, false, true);
        if (onUnlocked) onUnlocked();
    };
    // Without a cover there is no padlock to open, so the slot is redrawn at once. With one,
    // ShowLock has already made the padlock.
    if (!IsShownLocked()) return showOpen();
    OBJ_lockedUntil->SetActive(false);
    _ingameItemLockedSpineObject->Unlock(showOpen);
    SoundManager::Instance().PlaySFX("UI_SpecialBlock_Unlock");
}
