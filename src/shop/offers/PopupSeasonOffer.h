#pragma once

#include <memory>
#include <vector>

#include "core/listeners/ObserverManager.h"
#include "data/statics/events/PermanentEvent.h"
#include "ui/popup/QorPopup.h"

class Image;
class Label;
class LayoutGroup;
class PopupSeasonOfferCell;

// The season's offer: its steps, and a gauge that leads to the structure for which one needs all of them. At the first
// visit of a round all but the gift is dimmed until it is taken.
class PopupSeasonOffer : public QorPopup, public IHashReceiver {
public:
    enum class EMsgType { PURCHASE_TRY, PURCHASE_FAIL, PURCHASE_SUCCESS, PURCHASE_MOTION_COMPLETE };  // of its cells

    // The callback may be empty; it comes when the popup has closed, or at once with false when it can't open.
    static void Open(std::function<void(bool isOpened)> inCallback = {});

    bool IsTouchable(bool isGift) const { return _isTouchable || (_isTutorial && isGift); }
    void DisplayOpenFx(Vector3 inPos, Vector2 inSize);  // over a cell of this size

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    void OnGoodsChanged();
    static constexpr float GAUGE_STEP_1 = 45, GAUGE_STEP_2 = 92, GAUGE_MAX_WIDTH = 154;

    void SetTitleText();
    void SetPictures();
    void SetPrize();
    void CreatePanels();
    void ShowCash();
    Routine Co_TickRemainTime();
    int GetPurchasedOfferCount() const;
    Vector2 GaugeSize() const;

    void DisplayTutorial();
    void EndTutorial();
    void OpenBoughtSteps();
    Routine OnCellOpened(int inRelatedEventType);
    Routine Co_ShowFinalReward(int world);
    Routine Co_DisplayOpenFx();

    Ref<Image> IMG_eventTimeBg, IMG_reward_picture, IMG_reward_gauge_bg, IMG_reward_gauge_bar, IMG_reward_gauge_spr_0;
    Ref<Image> IMG_reward_gauge_spr_1, IMG_reward_gauge_goal, IMG_tutoDimmed, _openFxImage;
    Ref<Button> BTN_close, BTN_withdrawal_right;
    Ref<Label> TXT_userCash, TXT_remainTime, TXT_title, TXT_app_info;
    Ref<LayoutGroup> RT_items;
    Ref<GameObject> OBJ_reward, OBJ_hint, OBJ_hintWithoutPrize;
    Ref<Animator> _openFxAnimator, _rewardGoalAnimator;

    std::vector<Ref<PopupSeasonOfferCell>> _cells;
    ServerStatics::PermanentEvent _event;  // a copy of the round's row
    RoutineHandle _openFx, _finalReward;
    bool _isTouchable = false, _isTutorial = false;
    bool _hasShownReward = false;
};
