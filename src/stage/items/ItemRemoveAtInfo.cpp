/*
 * Shows how many axes are left and takes the taps on their button. Count yields a number, 0 or
 * LOCKED, and the faces follow from it. Changes come in through ShowChange, which moves the cover
 * when the last ax goes or the first one comes. A tap passes a row of checks and then either opens
 * the shop or asks the item manager to arm or disarm the ax. Init has to run as a stage begins,
 * since FadeOut and Clear leave the button invisible and deaf.
 */
#include "stage/items/ItemRemoveAtInfo.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "data/PTEnums.h"
#include "data/model/GoodsSignal.h"
#include "device/AnalyticsManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/effects/AnimationObject.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "shop/PopupPassiveItemShop.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameTouchController.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/InGameTutorialUIMask.h"
#include "ui/popup/PopupManager.h"

COMPONENT(ItemRemoveAtInfo);

void ItemRemoveAtInfo::Describe(Fields& field) {
    FIELDS(field, _button, _txtCount, _imgPlus, _imgCountBg, _imgCountSelectedBg, _imgLock, _cover);
}

void ItemRemoveAtInfo::Init() {
    _isTouchable = true;
    const auto group = GetComponent<CanvasGroup>();
    // A fade that is still running would pull alpha down again after it is set to 1.
    Tween::Kill(*group);
    group->alpha = 1;
    SetContents(false);
    MessageBroker::Unsubscribe<MessageGoods>(*this);  // each stage begins here
    MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { ShowChange(); });
}

void ItemRemoveAtInfo::Clear() {
    _isTouchable = false;
    _imgCountSelectedBg->gameObject->SetActive(false);
}

void ItemRemoveAtInfo::FadeOut(float seconds) { Tween::Fade(*GetComponent<CanvasGroup>(), 0, seconds); }

// Developers have as many as they like.
static bool IsEndless() { return GameConfig::INGAME_MAP_EDITOR || GameConfig::INGAME_TESTER; }

// A use that the log has refused is gone too, and is reported when the stage ends.
int ItemRemoveAtInfo::Count() {
    // 1 is neither 0 nor LOCKED, so taps go on to arm the ax whatever the player owns.
    if (IsEndless()) return 1;
    if (InGameItemManager::it().IsNotAllowedItem(PTEnums::INGAME_AX)) return LOCKED;
    // 3 owned and 2 used in this stage leave 1. The floor matters, because a difference of -1
    // would read as LOCKED.
    return std::max(InGameItemManager::OwnedCount(PTEnums::INGAME_AX) - InGameDataManager::it().GetUsedAxItemCount(),
                    0);
}

// Its faces

void ItemRemoveAtInfo::SetContents(bool purchasedLast) {
    if (IsEndless()) {
        _imgPlus->gameObject->SetActive(false);
        _txtCount->gameObject->SetActive(false);
        return;
    }
    _imgCountSelectedBg->gameObject->SetActive(false);
    ShowCount();
    // LOCKED is below 1 too, so a forbidden ax gets the same cover as an empty one.
    if (Count() < 1) {
        _coverMotion.Start(*this, Co_Cover(COVER_ANI_LABEL_IDLE_1));
    } else if (purchasedLast) {
        RemoveCover({});
        Select();
    } else {
        // The loop has to stop before the cover does, or it would play the second idle animation
        // over a button that has axes.
        _coverMotion.Stop();
        _cover->Stop(true);
    }
}

// The cover closes over the last one that goes.
void ItemRemoveAtInfo::ShowChange() {
    // The label's visibility records what was shown last, so it is read before ShowCount changes
    // it.
    const bool hasShownAny = _txtCount->gameObject->IsActive();
    if (IsEndless() || Count() == LOCKED) return;
    // From none to some: the cover must go as well, which ShowCount alone doesn't do.
    if (Count() > 0 && !hasShownAny) return SetContents(false);
    ShowCount();
    // From 1 to 0 the cover closes; from 3 to 2 just the number changes, and from 0 to 0 the cover
    // is left to its loop.
    if (Count() == 0 && hasShownAny) _coverMotion.Start(*this, Co_Cover(COVER_ANI_LABEL_CLOSE));
}

void ItemRemoveAtInfo::ShowCount() {
    const int count = Count();
    _imgLock->gameObject->SetActive(count == LOCKED);
    _imgCountBg->gameObject->SetActive(count != LOCKED);
    _imgPlus->gameObject->SetActive(count == 0);
    _txtCount->gameObject->SetActive(count > 0);
    // The text is set for 0 and LOCKED as well, but the label is hidden then.
    SetCountText(count);
}

void ItemRemoveAtInfo::SetCountText(int count) {
    _txtCount->fontSize = count > 100 ? 20 : count > 10 ? 26 : 28;
    _txtCount->SetText(Text::From(count));
}

Routine ItemRemoveAtInfo::Co_Cover(const char* animation) {
    _cover->Play(animation);
    // This has no end of its own and runs until _coverMotion is stopped.
    for (;;) {
        co_await Seconds(TIME_FOR_IDLE2);
        _cover->Play(COVER_ANI_LABEL_IDLE_2);
    }
}

void ItemRemoveAtInfo::RemoveCover(std::function<void()> onRemoved) {
    _coverMotion.Stop();
    // The removal runs outside _coverMotion, so Running() can tell afterwards whether a new cover
    // has begun in the meantime.
    StartRoutine(Co_RemoveCover(std::move(onRemoved)));
}

Routine ItemRemoveAtInfo::Co_RemoveCover(std::function<void()> onRemoved) {
    _cover->Play(COVER_ANI_LABEL_REMOVE);
    co_await Seconds(COVER_REMOVAL_TIME);
    if (!_coverMotion.Running()) _cover->Stop(true);  // else the only ax is gone again
    if (onRemoved) onRemoved();
}

// Taps

void ItemRemoveAtInfo::OnButtonEvent(Button&) { OnClicked(); }

void ItemRemoveAtInfo::OnClicked() {
    // These first checks come before ClearTouch, so a tap refused here leaves a touch on the board
    // as it was.
    if (!_isTouchable || Count() == LOCKED || InGameController::Instance().Flow()->IsLastpang()) return;
    if (BlockStableJudgeManager::it().CheckStable(true) != EBlockStableJudgeResult::STABLE) return;
    if (LayerManager::it().EffectLayer()->IsBlockingTouch()) return;  // Tobble still punches
    if (GameConfig::INGAME_MAP_EDITOR) return Select();

    InGameController::Instance().Touch()->ClearTouch();
    if (Count() == 0) return OpenShopPopup();
    if (InGameTutoManager& tutorial = InGameTutoManager::it(); tutorial.IsPlaying()) {
        // During a tutorial the tap counts if the tutorial points at the ax and accepts touches
        // now; otherwise nothing is armed.
        if (!tutorial.IsTouchableIndex(InGameTutorialUIMask::ITEM_AX) || !tutorial.CanTouchable()) return;
        tutorial.SetStatus(EIngameTutoStatus::TOUCH_ITEM_AX);
    }
    if (const auto& settings = LayerManager::it().InGameUI()->SettingPanel(); settings->PanelOpened())
        settings->ClosePanel();
    Select();
}

void ItemRemoveAtInfo::Select() {
    // The highlight follows the manager's answer, so a second tap that disarms the ax also turns
    // it off.
    const bool isArmed = InGameItemManager::it().ActivateItem(PTEnums::INGAME_AX);
    if (GameConfig::INGAME_MAP_EDITOR) return;
    _imgCountSelectedBg->gameObject->SetActive(isArmed);
    SoundManager::Instance().PlaySFX("UI_Button_Axe");
}

void ItemRemoveAtInfo::Unselect() {
    if (!GameConfig::INGAME_MAP_EDITOR) _imgCountSelectedBg->gameObject->SetActive(false);
}

// The shop

// It shows what the player owns, so uses that are not reported yet go first.
void ItemRemoveAtInfo::OpenShopPopup() {
    if (InGameItemManager::it().IsEffectDisplaying()) return;
    const Ref<ItemRemoveAtInfo> self = this;
    // Once the report is taken, this method starts again from the top and checks anew for effects
    // and unreported uses. If it is refused, the shop stays shut. The button may be gone by the
    // time the answer comes, hence the test of self.
    if (InGameDataManager::it().GetUsedAxItemCount() > 0)
        return InGameMissionFinisher::RequestUsedAxItemCall([self](bool isTaken) {
            if (self && isTaken) self->OpenShopPopup();
        });

    using Shop = PopupPassiveItemShop;
    AnalyticsManager::ItemShop(AnalyticsManager::Path::START);
    PopupManager::Instance().Show<Shop>(
        {{Shop::EParam::ITEM_ID, int(PTEnums::INGAME_AX)}}, [self](const Parameters& answer) {
            // The close button leaves the contents as they are; any other way of closing refreshes
            // them.
            if (self && answer.Get<std::string>(Shop::CLOSED_BY) != Shop::CLOSED_BY_CLOSE_BUTTON)
                self->OnPopupShopClosed();
        });
}

void ItemRemoveAtInfo::OnPopupShopClosed() {
    // With an ax in hand now, the cover comes off and the ax is armed at once; with none, the idle
    // cover returns.
    SetContents(Count() > 0);
    if (InGameController::IsRunning()) InGameController::Instance().Touch()->SetIsTouchable(true);
}
