/*
 * Shows a growth package first as a shop and, once the player has joined, as a row of cards that
 * claim themselves. SetInfo is the hub: it restarts the countdown, asks IsJoin which half to show
 * and is called again after each purchase or finished claim. ShowProgress draws the cards, and a
 * card in the Reward state runs through Claim, OnClaimed and TickOff, which ends in SetInfo and so
 * reaches the next card. While isProcess is set, buttons and the back key do nothing and the
 * countdown may not close the popup.
 */
#include "shop/offers/PopupGrowthPackage.h"

#include <algorithm>
#include <cmath>

#include "account/settings/LegalPages.h"
#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "assets/loaders/SpineHelper.h"
#include "data/TimeLeft.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/shared/races/RewardClaim.h"
#include "locale/ProjectExtensions.h"
#include "payment/Checkout.h"
#include "payment/PopupPaymentSuccess.h"
#include "shop/offers/GrowthPackage.h"
#include "shop/panels/CashShopPanelBase.h"
#include "sound/SoundManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

POPUP(PopupGrowthPackage, "Event/GrowthPackage", PopupAttribute::TOP_BAR);

using EventHelper::GrowthPackage;
using ProjectExtensions::Locale;
using ServerStatics::Payment;

void PopupGrowthPackage::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_barFG, BTN_close, BTN_buy, BTN_goStage, BTN_withdrawal_right, TXT_timeTitle, TXT_time, TXT_price,
           TXT_currency, TXT_balloon, TXT_app_info, RT_shop, RT_progress, RT_progressText1, RT_progressText2,
           RT_balloon, spineHost, spineStep, spineCheck, spineReward, TXT_stages);
}

void PopupGrowthPackage::PrevOpen() {
    QorPopup::PrevOpen();
    // The skeletons stand still while the popup opens; PostOpen lets them run.
    SetTimeScale(0);
    e = GrowthPackage::It().RoundToShow(false);
    if (!e) return;
    const auto products = Payment::GetAvailablePayment(Payment::Category::growth_pacakge);
    if (!products.empty()) paymentInfo = products.front();
    // A player who has joined needs no product to see the progress. Without a product and without
    // having joined there is nothing to draw, and no countdown starts.
    if (paymentInfo || GrowthPackage::It().IsJoin(*e)) SetInfo();
}

void PopupGrowthPackage::PostOpen() {
    QorPopup::PostOpen();
    SetTimeScale(1);
}

void PopupGrowthPackage::SetTimeScale(float scale) {
    spineHost->timeScale = scale;
    for (const auto* spines : {&spineStep, &spineCheck, &spineReward})
        for (const auto& spine : *spines) spine->timeScale = scale;
}

// Drawing is not free of effects: if a card is due, ShowProgress starts its claim and sets
// isProcess again. That is why the flag is cleared first and not at the end.
void PopupGrowthPackage::SetInfo() {
    isProcess = false;
    // Each call starts a new countdown, so the old one has to stop or several would run side by
    // side. The restart also picks up the later part of the package, as joining changes which end
    // time counts.
    timer.Stop();
    timer = StartRoutine(Co_CountDown());
    CashShopPanelBase::ShowAppInfo(*TXT_app_info);
    if (paymentInfo) CashShopPanelBase::ShowPrice(*paymentInfo, *TXT_price, *TXT_currency);

    const bool isJoined = GrowthPackage::It().IsJoin(*e);
    RT_shop->SetActive(!isJoined);
    RT_progress->SetActive(isJoined);
    if (isJoined) {
        LowerCounters();
        ShowProgress();
    } else {
        RaiseCounters({ECounter::Cash}, ABOVE_EFFECTS);
        ShowShop();
    }
}

// What is under way and what is due is finished first.
Routine PopupGrowthPackage::Co_CountDown() {
    const GrowthPackage& package = GrowthPackage::It();
    // Before joining, the sale's end counts; afterwards the player's own end time does.
    const RoundTime end = package.IsJoin(*e) ? package.GetEndTime(*e) : e->end_date;
    for (;;) {
        const TimeSpan left = end - e->serverTimeLocalOrGmt();
        TXT_time->SetText(TimeLeft::Of(std::max(left, TimeSpan())));
        if (left <= TimeSpan()) break;
        co_await Seconds(1);
    }
    // isProcess covers a purchase or claim that is running, HasCardToClaim a card that is earned
    // but not yet claimed.
    co_await Until([this] { return !isProcess && !GrowthPackage::It().HasCardToClaim(*e); });
    Close();
}

// Before the purchase

void PopupGrowthPackage::ShowShop() {
    TXT_timeTitle->SetText(Locale("GROWTH_SHOP_TIME"));
    SpineHelper::PlayByRate(*spineHost, {{60, "A_idle1", ""}, {40, "A_idle2", ""}});
}

void PopupGrowthPackage::Purchase() {
    if (!paymentInfo || isProcess) return;
    if (GrowthPackage::It().IsJoin(*e)) return SetInfo();  // an order has gone through late
    // Set before the order starts, so that a second call stops at the check above; the answer
    // clears it whether or not the purchase succeeded.
    isProcess = true;
    Checkout::Buy(*paymentInfo, WhileThere(*this, [this](bool isBought) {
        isProcess = false;
        if (isBought) OnBought();
    }));
}

void PopupGrowthPackage::OnBought() {
    // Join has to come before SetInfo, which asks IsJoin whether to show the shop or the progress.
    GrowthPackage::It().Join(*e);
    GrowthPackage::It().ServerAPI_info(e->subevent_id);
    PopupManager::Instance().Show<PopupPaymentSuccess>();
    SetInfo();
}

// On the way

void PopupGrowthPackage::ShowProgress() {
    const GrowthPackage& package = GrowthPackage::It();
    const int step = package.StageStep(), claimed = package.GetCompletedRewardCount(*e);
    TXT_timeTitle->SetText(Locale("GROWTH_PROGRESS_TIME"));
    // Counts the stages done towards the next card: with 20 stages a card and 7 remaining it reads
    // "13/20".
    TXT_balloon->SetText(Text::Format("{0}/{1}", step - package.GetRemainedStageCount(*e), step));
    RT_balloon->gameObject->SetActive(claimed != CARDS);
    RT_progressText1->SetActive(claimed != CARDS);
    RT_progressText2->SetActive(claimed == CARDS);
    spineHost->Play("B_idle1", true);

    // It shows one unclaimed card at a time.
    float progress = package.GetCurrentProgress(*e);
    // With 3.4 cards earned and 1 claimed, progress drops by 3 - 1 - 1 = 1 to 2.4, so card 2 is
    // the one to claim. Once it is claimed, 2 + 1 < 3 no longer holds, the full 3.4 is shown and
    // card 3 follows.
    if (const int earned = int(progress); claimed + 1 < earned) progress -= float(earned - claimed - 1);
    const std::string lastShown = Text::Format("{0}{1}", ELOCAL_DATA_KEY::GROWTH_PACKAGE_PREV_PROGRESS, e->subevent_id);
    // The gauge starts from what the player last saw in this round, so the old value must be read
    // before the next line overwrites it.
    MoveGauge(LocalDataManager::Instance().GetUserData<float>(lastShown), progress);
    LocalDataManager::Instance().SetUserData<float>(lastShown, progress, true);

    for (int card = 1; card <= CARDS; ++card) {
        TXT_stages[card - 1]->SetText(Text::From(card * step));
        SetCard(card, StatusOf(card, progress, claimed));
    }
}

void PopupGrowthPackage::MoveGauge(float from, float to) {
    static constexpr float LENGTH = 560, THICKNESS = 20, SHORTEST = 10, BALLOON_HEIGHT = 13;
    constexpr double DELAY = 0.5, DURATION = 0.5;
    // Turns a number of cards into a width, never below SHORTEST. If RewardMax is 4, 2 cards give
    // 2 / 4 * 560 = 280, and 0 cards give 10.
    const auto widthOf = [](float cards) {
        return std::max(SHORTEST, cards / float(GrowthPackage::RewardMax()) * LENGTH);
    };
    RectTransform& bar = IMG_barFG->GetRect();
    // SetInfo can come again while the last movement is still running; the old tweens would then
    // pull against the new ones.
    Tween::Kill(bar);
    Tween::Kill(*RT_balloon);
    bar.SetSize({widthOf(from), THICKNESS});
    RT_balloon->SetAnchoredPosition({widthOf(from), BALLOON_HEIGHT});
    Tween::Size(bar, {widthOf(to), THICKNESS}, DURATION).Delay(DELAY);
    Tween::MoveAnchored(*RT_balloon, {widthOf(to), BALLOON_HEIGHT}, DURATION).Delay(DELAY);
}

// At progress 2.4 with 2 claimed, cards 1 and 2 are Clear, 3 is Progress and 4 is Deactive. With
// only 1 claimed, card 2 is Reward and 3 stays Deactive until it has been claimed. Only the card
// equal to reached can be Reward, so one drawing starts at most one claim.
PopupGrowthPackage::StepStatus PopupGrowthPackage::StatusOf(int card, float progress, int claimed) const {
    const int reached = std::min(int(progress), CARDS);
    if (card < reached) return StepStatus::Clear;
    if (card == reached) return claimed >= reached ? StepStatus::Clear : StepStatus::Reward;
    return card == reached + 1 && claimed >= reached ? StepStatus::Progress : StepStatus::Deactive;
}

// Card 2 with number 3 gives "B_idle3". The card must be from 1 to 4, as it picks a letter.
static std::string SignAnimation(int card, int number) { return Text::Format("{0}_idle{1}", "ABCD"[card - 1], number); }

void PopupGrowthPackage::SetCard(int card, StepStatus status) {
    // Indexed by StepStatus, so the order must follow the enum; Progress uses the skin "default".
    static constexpr const char* SKINS[] = {"Deactive", "default", "Reward", "Clear"};
    constexpr Color EMPTIED{0.7f, 0.7f, 0.7f, 1};
    const bool isClear = status == StepStatus::Clear;
    Skeleton& step = *spineStep[card - 1];
    step.SetSkin(SKINS[int(status)]);
    if (isClear) SpineHelper::PlayByRate(step, {{70, SignAnimation(card, 2), ""}, {30, SignAnimation(card, 3), ""}});
    else step.Play(SignAnimation(card, status == StepStatus::Deactive ? 1 : 2), true);
    spineCheck[card - 1]->Play(isClear ? "idle1" : "hide1");
    spineReward[card - 1]->slotColor = isClear ? EMPTIED : Color();
    spineReward[card - 1]->Play(isClear ? "idle2" : "idle1", !isClear);
    if (status == StepStatus::Reward) Claim(card);
}

// Claiming a card

void PopupGrowthPackage::Claim(int card) {
    constexpr double PAUSE = 0.6;
    // Set before the pause, so the player cannot leave or buy between the drawing of the card and
    // the server's answer.
    isProcess = true;
    spineHost->Play("B_idle2", true);
    Invoke(PAUSE, [this, card] {
        GrowthPackage::It().ServerAPI_info(e->subevent_id);
        OnClaimed(card, GrowthPackage::It().ServerAPI_reward(e->subevent_id, card));
    });
}

void PopupGrowthPackage::OnClaimed(int card, bool isPaid) {
    // The first failure goes back to SetInfo, which draws the cards again and claims once more if
    // the card is still due. A second failure in a row falls through, frees the buttons and stops
    // trying; a success resets the count.
    if (!isPaid && !std::exchange(_hasClaimFailed, true)) return SetInfo();
    isProcess = false;
    if (!isPaid) return spineHost->Play("B_idle1", true);
    _hasClaimFailed = false;
    Skeleton& box = *spineReward[card - 1];
    // TickOff waits until the reward has been shown, while the box opens and stays open behind it.
    const auto onShown = WhileThere(*this, [this, card] { TickOff(card); });
    RewardClaim::Show(GrowthPackage::It().Unseen(e->subevent_id, card), onShown, box.transform->Position());
    StartRoutine(Co_CheerUntilTouch());
    box.Play("open1");
    box.Queue("open2", true);
}

Routine PopupGrowthPackage::Co_CheerUntilTouch() {
    // Claim has set the host cheering; the first touch brings the calm idle back.
    co_await Until([] { return TouchUtil::IsTouching(); });
    spineHost->Play("B_idle1", true);
}

void PopupGrowthPackage::TickOff(int card) {
    // One sound for each card, so a change of CARDS needs a change here.
    static constexpr const char* SOUNDS[] = {"EasterEgg_AxeSplit", "Object_Sit_Log", "Char_Quenby_Knife_Short",
                                             "UI_New_Mission"};
    constexpr double SOUND_DELAY = 0.25;
    spineReward[card - 1]->slotColor = {0.7f, 0.7f, 0.7f, 1};
    spineReward[card - 1]->Play("close1");
    spineHost->Play("B_idle1", true);
    SoundManager::Instance().PlaySFX("UI_Pipwick_Check");
    // The rest hangs on the check's "stamp" event: it changes the sign to its Clear skin, and when
    // the sign's animation ends, SetInfo draws everything anew and takes up the next card.
    const auto onStamped = [this, card](const std::string&) {
        Invoke(SOUND_DELAY, [card] { SoundManager::Instance().PlaySFX(SOUNDS[card - 1]); });
        spineStep[card - 1]->SetSkin("Clear");
        spineStep[card - 1]->Play(SignAnimation(card, 3), false, [this](const std::string&) { SetInfo(); });
    };
    spineCheck[card - 1]->RequireEvent("stamp", "start1");
    spineCheck[card - 1]->Play("start1", false, {}, onStamped);
}

// Leaving

void PopupGrowthPackage::OnButtonEvent(Button& button) {
    if (isProcess) return;
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) return Close();
    if (BTN_goStage == &button) return _nextStage.Go(*this);
    if (BTN_withdrawal_right == &button) return LegalPages::OpenWithdrawalRight();
    if (BTN_buy != &button) return;
    // Purchase runs from a callback, possibly after the state has changed, and so checks isProcess
    // and IsJoin for itself.
    PopupPolicyAgreeBeforePayment::CheckProcess(*this, [this] { Purchase(); });
}

void PopupGrowthPackage::OnAndroidBackbutton() {
    if (!isProcess) QorPopup::OnAndroidBackbutton();
}

void PopupGrowthPackage::PostClose() { _nextStage.OnPopupClosed(); }
