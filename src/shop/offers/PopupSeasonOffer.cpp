/*
 * Runs the season's offer popup: it lays out the step cells, draws a gauge from the number of
 * steps taken, and leads from the last step to the final reward. SeasonOffer holds the state, the
 * pictures and the cells, while the cells report through PURCHASE_SEASON_OFFER. ReceiveEvent turns
 * these reports into the lock _isTouchable, the end of the tutorial or the filling of the gauge.
 * An attempt to purchase locks the input, and after the last step it stays locked until the reward
 * has been dealt with. Cells are made ready before the popup is shown and released after it
 * closes.
 */
#include "shop/offers/PopupSeasonOffer.h"

#include "account/settings/LegalPages.h"
#include "app/LoadingManager.h"
#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/routines/WaitForSignal.h"
#include "data/TimeLeft.h"
#include "data/model/GoodsSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "locale/ProjectExtensions.h"
#include "payment/PaymentManager.h"
#include "shop/offers/PopupSeasonOfferCell.h"
#include "shop/offers/SeasonOffer.h"
#include "shop/panels/CashShopPanelBase.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

POPUP(PopupSeasonOffer, "Event/SeasonOffer", PopupAttribute::NO_BARS);

using EventHelper::SeasonOffer;
using ProjectExtensions::Locale;

void PopupSeasonOffer::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_eventTimeBg, IMG_reward_picture, IMG_reward_gauge_bg, IMG_reward_gauge_bar,
           IMG_reward_gauge_spr_0, IMG_reward_gauge_spr_1, IMG_reward_gauge_goal, IMG_tutoDimmed, _openFxImage,
           BTN_close, BTN_withdrawal_right, TXT_userCash, TXT_remainTime, TXT_title, TXT_app_info, RT_items, OBJ_reward,
           OBJ_hint, OBJ_hintWithoutPrize, _openFxAnimator, _rewardGoalAnimator);
}

// Opening and closing

void PopupSeasonOffer::Open(std::function<void(bool isOpened)> inCallback) {
    // The popup is shown only once the offer says that it is ready. Otherwise the cells are
    // released right here, since PostClose, which does so after a normal visit, will not run.
    SeasonOffer::It().ReadyForPopupOpen([callback = std::move(inCallback)](bool isReady) {
        const auto answer = [callback](bool isOpened) {
            if (callback) callback(isOpened);
        };
        if (isReady)
            return PopupManager::Instance().Show<PopupSeasonOffer>(nullptr,
                                                                   [answer](const Parameters&) { answer(true); });
        SeasonOffer::It().ReleasePopupCell();
        answer(false);
    });
}

// Prepares everything while _isTouchable is still false. _event and _isTutorial have to be set
// before Co_TickRemainTime starts, because that routine reads both.
void PopupSeasonOffer::PrevOpen() {
    QorPopup::PrevOpen();
    PaymentManager::Instance().CheckUnfinishedPaymentWithGettingProductInfo({}, true);
    // With no round running the list is empty, front() must not be called, and _event keeps its
    // default value.
    if (const auto rounds = SeasonOffer::It().Running(); !rounds.empty()) _event = *rounds.front();
    _isTutorial = SeasonOffer::It().IsTutorialRequired();
    IMG_tutoDimmed->gameObject->SetActive(false);
    _openFxImage->gameObject->SetActive(false);
    SetTitleText();
    SetPictures();
    SetPrize();
    CreatePanels();
    ShowCash();
    // The gauge gets its width at once, so that steps from earlier visits are simply there. Only a
    // step opened during this visit makes it grow, in OnCellOpened.
    IMG_reward_gauge_bar->GetRect().SetSize(GaugeSize());
    CashShopPanelBase::ShowAppInfo(*TXT_app_info);
    StartRoutine(Co_TickRemainTime());
    MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { OnGoodsChanged(); });
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::PURCHASE_SEASON_OFFER);
}

void PopupSeasonOffer::PostOpen() {
    QorPopup::PostOpen();
    // In the tutorial _isTouchable stays false, so neither the close button nor the back key works
    // here, and IsTouchable lets only the gift through.
    if (_isTutorial) return DisplayTutorial();
    // Unlock before opening the steps, not after: if the last step turns out to be bought, its
    // PURCHASE_SUCCESS locks the input again until the reward, and a later unlock would undo that.
    _isTouchable = true;
    OpenBoughtSteps();
}

void PopupSeasonOffer::PostClose() {
    QorPopup::PostClose();
    MessageBroker::Unsubscribe<MessageGoods>(*this);
    ObserverManager::it().RemoveEventListener(*this, EObserverEventKey::PURCHASE_SEASON_OFFER);
    SeasonOffer::It().ReleasePopupCell();
}

void PopupSeasonOffer::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    // The base class has already seen the button, locked or not; the lock covers only the two
    // buttons below.
    if (!_isTouchable) return;
    if (BTN_close == &button) return Exit();
    if (BTN_withdrawal_right == &button) LegalPages::OpenWithdrawalRight();
}

void PopupSeasonOffer::OnAndroidBackbutton() {
    if (_isTouchable) QorPopup::OnAndroidBackbutton();
}

// What it shows

void PopupSeasonOffer::SetTitleText() {
    const auto& parts = SeasonOffer::It().GetPopupDataTitleInfo();
    std::vector<std::string> words;
    for (const UITextData& part : parts)
        words.push_back(Text::Format("<color={0}>{1}</color>", part.TextColor, Locale(part.Value)));
    TXT_title->SetText(Text::Join(words, " "));
    // The label has a single size and outline, so those of the first part count for the whole
    // title; each part keeps only its own colour. Without parts there is no front() to read.
    if (parts.empty()) return;
    TXT_title->fontSize = TXT_title->largestSize = float(parts.front().FontSize);
    TXT_title->outline = QORCommon::ParseHtmlColor(parts.front().TextShadowColor);
}

void PopupSeasonOffer::SetPictures() {
    const SeasonOffer& offer = SeasonOffer::It();
    IMG_eventTimeBg->sprite = offer.GetPopupDataSprite("time_bg");
    IMG_reward_gauge_bg->sprite = offer.GetPopupDataSprite("gauge_bg");
    IMG_reward_gauge_bar->sprite = offer.GetPopupDataSprite("gauge_bar");
    IMG_reward_gauge_spr_0->sprite = IMG_reward_gauge_spr_1->sprite = offer.GetPopupDataSprite("gauge_spr");
    IMG_reward_gauge_goal->sprite = offer.GetPopupDataSprite("gauge_goal");
    IMG_reward_picture->sprite = BundleAsset<Sprite>("pictures", offer.FinalRewardInfo().popup_pictureName);
    // Without a style in the data the label keeps the look it was designed with.
    if (const auto& style = offer.GetPopupDataEventTimeInfo()) {
        TXT_remainTime->fontSize = TXT_remainTime->largestSize = float(style->FontSize);
        TXT_remainTime->color = QORCommon::ParseHtmlColor(style->TextColor);
        TXT_remainTime->outline = QORCommon::ParseHtmlColor(style->TextShadowColor);
    }
}

// Whoever has the structure since an earlier season is promised nothing.
void PopupSeasonOffer::SetPrize() {
    constexpr float WITHOUT_PRIZE = 0;
    const bool hasPrize = SeasonOffer::It().IsFinalRewardPossible();
    OBJ_reward->SetActive(hasPrize);
    OBJ_hint->SetActive(hasPrize);
    OBJ_hintWithoutPrize->SetActive(!hasPrize);
    const auto items = RT_items->GetComponent<RectTransform>();
    // With the reward hidden the steps move to x = 0; their height is left as it is.
    if (!hasPrize) items->SetAnchoredPosition({WITHOUT_PRIZE, items->AnchoredPosition().y});
}

void PopupSeasonOffer::CreatePanels() {
    _cells = SeasonOffer::It().GetPopupCells();
    for (const auto& cell : _cells) {
        cell->transform->SetParent(RT_items->transform, Transform::EKeep::LOCAL);
        cell->transform->SetLocalScale({1, 1, 1});
    }
    // The layout has one cell size for all, taken from the first step.
    if (!_cells.empty()) RT_items->cell = _cells.front()->GetSizeDelta();
}

void PopupSeasonOffer::ShowCash() {
    const auto& goods = ServerModel::Instance().user_attr;
    TXT_userCash->SetText(Text::Format("{0:N0}", goods ? goods->cash : 0));
}

// Counts down to the end of the round, then shows that it is over. _isTutorial is looked at only
// after the wait, since the gift may have been taken in the meantime. If it was not, the popup has
// to be unlocked here, or the player could not close it.
Routine PopupSeasonOffer::Co_TickRemainTime() {
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "EVENT_POPUP_END_DATE_1", [this] { return _event.GetLeftTime(); });
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
    if (!_isTutorial) co_return;
    EndTutorial();  // the gift that it waits for is no longer to be had
    _isTouchable = true;
}

// Asks SeasonOffer rather than the cells, so a step that is bought but whose cell has not opened
// yet counts as well.
int PopupSeasonOffer::GetPurchasedOfferCount() const {
    const SeasonOffer& offer = SeasonOffer::It();
    return int(std::ranges::count_if(offer.GetSeasonOfferIds(), [&](int id) { return offer.IsPurchasedItem(id); }));
}

// The number of steps taken is the index into WIDTHS: none gives 0, one 45, two 92 and three 154.
// The check keeps a larger number from reading past the table. The height is that of the bar as it
// stands.
Vector2 PopupSeasonOffer::GaugeSize() const {
    static constexpr float WIDTHS[] = {0, GAUGE_STEP_1, GAUGE_STEP_2, GAUGE_MAX_WIDTH};
    const int taken = GetPurchasedOfferCount();
    return {taken < int(std::size(WIDTHS)) ? WIDTHS[taken] : 0, IMG_reward_gauge_bar->GetRect().Size().y};
}

// The gift first

static void Raise(GameObject& part, const QorPopup& popup, int above) {
    // A canvas of its own lets the part be sorted apart from the rest of the popup. The order is
    // relative to the popup's: if that is 300, the dimming gets 301 and the gift 302.
    const auto canvas = part.GetOrAddComponent<Canvas>();
    canvas->overridesSorting = true;
    canvas->SetSortingLayer(popup.sortingLayerName());
    canvas->sortingOrder = popup.sortingOrder() + above;
}

// Puts the dimming one above the popup and the gift's cell two above it, so that the gift alone
// stays bright. The dimming starts at alpha 0 and fades in to 0.7.
void PopupSeasonOffer::DisplayTutorial() {
    constexpr float DARKNESS = 0.7f;
    constexpr double DURATION = 0.8;
    IMG_tutoDimmed->gameObject->SetActive(true);
    Raise(*IMG_tutoDimmed->gameObject, *this, 1);
    IMG_tutoDimmed->SetAlpha(0);
    Tween::Fade(*IMG_tutoDimmed, DARKNESS, DURATION);
    const auto gift = std::ranges::find_if(_cells, [](const auto& cell) { return cell->IsFree(); });
    if (gift != _cells.end()) Raise(*(*gift)->gameObject, *this, 2);
}

void PopupSeasonOffer::EndTutorial() {
    // Success, failure and the end of the round all lead here, some of them repeatedly; the
    // exchange lets only the first call through.
    if (!std::exchange(_isTutorial, false)) return;
    IMG_tutoDimmed->gameObject->SetActive(false);
    // The gift's canvas stays on the cell, but it no longer overrides the sorting, so the cell
    // falls back among the others.
    for (const auto& cell : _cells)
        if (const auto canvas = cell->GetComponent<Canvas>()) canvas->overridesSorting = false;
}

// Purchases

// Without its gift the player can leave too: the server may be out of reach.
void PopupSeasonOffer::ReceiveEvent(EObserverEventKey, const Parameters& parameters) {
    // PURCHASE_TRY locks, so that no second purchase starts beside the first. The last branch
    // takes both PURCHASE_FAIL and PURCHASE_SUCCESS.
    const auto type = parameters.Get<EMsgType>("type");
    if (type == EMsgType::PURCHASE_TRY) {
        _isTouchable = false;
    } else if (type == EMsgType::PURCHASE_MOTION_COMPLETE) {
        StartRoutine(OnCellOpened(parameters.Get<int>("related_event_type")));
    } else {
        EndTutorial();
        // A failure always unlocks. A success unlocks while steps remain: after the second of
        // three the player may go on, but after the third the lock holds until OnCellOpened lifts
        // it.
        _isTouchable = type == EMsgType::PURCHASE_FAIL || !SeasonOffer::It().HasAllPurchased();
    }
}

void PopupSeasonOffer::OnGoodsChanged() {
    ShowCash();
    // During a purchase the cell gets its own answer through OnPurchaseEnded. Opening it here as
    // well would run its OnPurchased twice.
    if (_isTouchable) OpenBoughtSteps();
}

// Orders that have gone through late
void PopupSeasonOffer::OpenBoughtSteps() {
    for (const auto& cell : _cells) cell->OpenIfBought();
}

Routine PopupSeasonOffer::OnCellOpened(int inRelatedEventType) {
    constexpr double FILLING = 0.5, UNTIL_GOAL = 0.2;
    // The gauge takes 0.5 s to fill, but the routine goes on after 0.2 s, so the goal starts to
    // shake before the bar has arrived.
    Tween::Size(IMG_reward_gauge_bar->GetRect(), GaugeSize(), FILLING);
    co_await Seconds(UNTIL_GOAL);
    // No unlocking is needed here, as PURCHASE_SUCCESS has already done it while steps remain.
    if (!SeasonOffer::It().HasAllPurchased()) co_return;
    // Several cells can finish their motion after the last step is bought, for example when late
    // orders open together. The exchange makes only the first of them start the reward; the others
    // wait for the same routine below.
    const bool isDue = !std::exchange(_hasShownReward, true) && SeasonOffer::It().IsFinalRewardPossible();
    if (isDue) _finalReward = StartRoutine(Co_ShowFinalReward(inRelatedEventType));
    co_await _finalReward;  // this step's or another's: below it, the back key would close the offer
    _isTouchable = true;
}

Routine PopupSeasonOffer::Co_ShowFinalReward(int world) {
    constexpr double SHAKING = 0.3;
    _rewardGoalAnimator->Play("back_light_shake");
    co_await Seconds(SHAKING);
    co_await Until([] { return !PopupManager::Instance().GetPopup<PopupAngelReward>(); });  // it would be refused
    // The signal lives in this routine's frame, which stays suspended until the popup has closed,
    // so it outlasts the popup that uses it.
    WaitForSignal closed;
    SeasonOffer& offer = SeasonOffer::It();
    offer.DisplayFinalRewardPopup(closed);
    co_await closed.Wait();
    // The world is the related_event_type of the step. If the player is there already, the
    // reward's script is requested at once. Otherwise the flag is set on SeasonOffer before the
    // move begins, as this popup doesn't carry the request over itself.
    if (GameConfig::GetWorldInfo() == world) {
        offer.RequestFinalRewardLuaScript({});
    } else {
        offer.ForceMoveWorldForFinalReward = true;
        LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType(world));
    }
}

void PopupSeasonOffer::DisplayOpenFx(Vector3 inPos, Vector2 inSize) {
    constexpr Vector2 MARGIN{40, 34};
    _openFxImage->GetRect().SetSize(inSize + MARGIN);
    _openFxAnimator->transform->SetPosition(inPos);
    SoundManager::Instance().PlaySFX("Shop_Unwrap");
    // An earlier effect that still runs would switch the object off in the middle of the new one:
    // started 1 s before, it would end the new one after 0.5 s instead of 1.5 s.
    _openFx.Stop();
    _openFx = StartRoutine(Co_DisplayOpenFx());
}

Routine PopupSeasonOffer::Co_DisplayOpenFx() {
    constexpr double DURATION = 1.5;
    _openFxAnimator->gameObject->SetActive(true);
    _openFxAnimator->Play("open");
    co_await Seconds(DURATION);
    _openFxAnimator->gameObject->SetActive(false);
}
