#pragma once

#include <memory>
#include <vector>

#include "data/statics/events/PermanentEvent.h"
#include "events/shared/NextStage.h"
#include "ui/popup/QorPopup.h"

class Image;
class Label;
class RectTransform;
class Skeleton;
namespace ServerStatics {
struct Payment;
}

// Sells the growth package; once it is bought, it shows how far the player has come, and opens their cards one after
// another by itself.
class PopupGrowthPackage : public QorPopup {
public:
    enum class StepStatus { Deactive, Progress, Reward, Clear };  // of a card; also the names of its sign's skins

    void SetInfo();  // draws everything anew, and claims the next card that is due

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    static constexpr int CARDS = 4;

    // Before the purchase
    void ShowShop();
    void Purchase();
    void OnBought();

    // After it
    void ShowProgress();
    void MoveGauge(float from, float to);
    void SetCard(int card, StepStatus status);
    StepStatus StatusOf(int card, float progress, int claimed) const;

    // Claiming a card, from 1 to CARDS
    void Claim(int card);
    void OnClaimed(int card, bool isPaid);
    void TickOff(int card);
    Routine Co_CheerUntilTouch();

    Routine Co_CountDown();
    void SetTimeScale(float scale);

    Ref<Image> IMG_barFG;
    Ref<Button> BTN_close, BTN_buy, BTN_goStage, BTN_withdrawal_right;
    Ref<Label> TXT_timeTitle, TXT_time;
    Ref<Label> TXT_price, TXT_currency, TXT_balloon, TXT_app_info;
    Ref<GameObject> RT_shop, RT_progress, RT_progressText1, RT_progressText2;
    Ref<RectTransform> RT_balloon;
    Ref<Skeleton> spineHost;
    std::vector<Ref<Skeleton>> spineStep, spineCheck, spineReward;  // of each card
    std::vector<Ref<Label>> TXT_stages;

    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy of the sale's row; null without one
    std::shared_ptr<ServerStatics::Payment> paymentInfo;
    RoutineHandle timer;
    bool isProcess = false;        // a purchase or a claim is under way, and the buttons are deaf
    bool _hasClaimFailed = false;  // once more is tried, then the player may leave
    NextStage _nextStage;
};
