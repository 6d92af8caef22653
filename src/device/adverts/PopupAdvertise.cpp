/*
 * Sets up the advert popup for one of three states, stages its opening and plays the flight of the
 * reward. A Show operation must run before the popup opens, because PrevOpen and PostOpen choose
 * curtain, counters and poses by the state that SetupState stored. Before a video, the view button
 * leads through the age check to ADsWrapper and closing merely declines. After one, every way out
 * runs AnimateRewardAsync, which moves the held-back counter, closes the popup and, if asked,
 * starts another advert.
 */
#include "device/adverts/PopupAdvertise.h"

#include <algorithm>

#include "data/OnceADay.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/AdUserInfo.h"
#include "data/statics/rewards/AdvertiseReward.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/templates/Template.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/rewards/RewardEffector.h"
#include "ui/rewards/RewardShow.h"

COMPONENT(PopupAdvertise);

// Exit notes a refusal here and HeartsDeclinedToday reads the count, so both must use this one
// counter.
static const OnceADay DECLINED(ELOCAL_DATA_KEY::HEART_ADS_CLOSE_COUNT, OnceADay::OfThePlayer,
                               OnceADay::EForm::DAY_OF_YEAR, OnceADay::EPlace::DEVICE);

// Setting up

void PopupAdvertise::ShowDescriptionPopup(ADsWrapper::AdsType placement, ADsWrapper::Row reward) {
    SetupState(placement, Status::BeforeViewing, reward);
}

// The view that has just ended is in the history already. Another one at once needn't wait for the cool time.
void PopupAdvertise::ShowRewardPopup(ADsWrapper::AdsType placement, ADsWrapper::Row reward, bool isMoreViewing) {
    const auto history = ServerDatas::AdUserInfo::GetHistoryByPlacement(int(placement));
    // Without a history the view that has just ended counts as the first.
    const int views = history ? history->GetTodayAdsViewCount() : 1;
    // With a daily limit of 3, a second view still allows one more and a third doesn't. After an
    // extra view there is no further offer, whatever the limit, so a chain is at most two long.
    const bool offersMore =
        !isMoreViewing && views < reward->daily_limit && ADsWrapper::Instance().IsAvailable(placement, true);
    SetupState(placement, offersMore ? Status::AfterViewing : Status::AfterMoreViewing, reward);
}

void PopupAdvertise::SetupState(ADsWrapper::AdsType placement, Status status, ADsWrapper::Row reward) {
    using ProjectExtensions::Locale;
    // The last state has no button that leads to an advert, so there is nothing to log.
    if (status != Status::AfterMoreViewing) {
        ADsWrapper::Instance().EnqueueLog_Quorbix(placement, ADsWrapper::QuorbixLogType::Exposure);
        ADsWrapper::Instance().EnqueueLog_Quorbix(placement, ADsWrapper::QuorbixLogType::Show);
    }
    currentStatus = status;
    currentPlacement = placement;
    currentAds = reward;
    currentReward = ItemIdsData(reward->item_ids);

    const bool isBefore = status == Status::BeforeViewing;
    TXT_title->SetText(isBefore ? Locale("ADVERTISE_POPUP_TITLE_BEFORE", currentReward.name())
                                : Locale("ADVERTISE_POPUP_TITLE_AFTER"));
    TXT_desc->SetText(Locale(isBefore ? "ADVERTISE_POPUP_DESC_BEFORE" : "ADVERTISE_POPUP_DESC_AFTER"));
    IMG_reward->sprite = IMG_rewardFx->sprite = currentReward.GetSpriteImage(true);
    TXT_reward->SetText(Locale("ADVERTISE_POPUP_REWARD", currentReward.item_count));

    const std::string take = Locale("ADVERTISE_BT_REWARD", currentReward.name());
    // Each state shows its own set: view alone before; confirm and view more after the first;
    // confirm2 alone after the extra one.
    _view.Set(isBefore, Locale("ADVERTISE_BT_VIEW"));
    _confirm.Set(status == Status::AfterViewing, take);
    _viewMore.Set(status == Status::AfterViewing, Locale("ADVERTISE_BT_VIEW_MORE"));
    _confirm2.Set(status == Status::AfterMoreViewing, take);
}

// Both labels get the text, so the words stay the same when the button turns grey. The enabled
// look is restored in case an earlier reward had switched it off.
void PopupAdvertise::ActionButton::Set(bool isShown, const std::string& text) const {
    button->gameObject->SetActive(isShown);
    enabledText->SetText(text);
    disabledText->SetText(text);
    ShowEnabled(true);
}

// Changes the look only; whether the button takes taps is decided in DisableButtons and
// AnimateRewardAsync.
void PopupAdvertise::ActionButton::ShowEnabled(bool isEnabled) const {
    enabledImage->gameObject->SetActive(isEnabled);
    disabledImage->gameObject->SetActive(!isEnabled);
}

// Opening and closing

void PopupAdvertise::PrevOpen() {
    QorPopup::PrevOpen();
    curtain->gameObject->SetActive(currentStatus == Status::BeforeViewing);
    curtain->Play("curtain_close");
    // Raised above the flying reward's layer, so that the player sees the counter it flies to.
    RaiseCounters({ECounter::Heart, ECounter::Cash}, ABOVE_EFFECTS);
    // The goods are already booked, so the counter would give the new amount away too early.
    // EffectReward lets it catch up on landing.
    if (currentStatus != Status::BeforeViewing) RewardShow::HoldBackCounter(*this, currentReward);
    for (const auto& particles : {particle1, particle2}) {
        // Kept off until AnimateRewardAsync needs them, but sorted now, when the popup's own order
        // is known.
        particles->gameObject->SetActive(false);
        particles->SetSortingLayer(sortingLayerName());
        particles->sortingOrder = sortingOrder() + PARTICLES_ORDER;
    }
}

void PopupAdvertise::PostOpen() {
    QorPopup::PostOpen();
    const bool isBefore = currentStatus == Status::BeforeViewing;
    if (isBefore) curtain->Play("curtain_open");
    pipwick->Play(isBefore ? "idle1" : "idle2", true);
    OBJ_AdvertisingReward->Play("ready");
}

// Buttons

void PopupAdvertise::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    // Close, confirm and confirm2 all end in Exit, which tells by the state whether there is a
    // reward to play.
    if (_view.button == &button) View();
    else if (_viewMore.button == &button) ViewMore();
    else Exit();
}

void PopupAdvertise::Exit() {
    // A second tap during the animation would otherwise throw the reward twice.
    if (_isRewarding || IsClosed()) return;
    // Even the close button pays out with the full animation, since the goods are the player's
    // already.
    if (currentStatus != Status::BeforeViewing) return void(StartRoutine(AnimateRewardAsync({})));
    // Only a refusal of the heart offer counts. View closes the popup directly and so never gets
    // here.
    if (currentPlacement == ADsWrapper::AdsType::HeartLack) DECLINED.Note();
    Close();
}

void PopupAdvertise::View() {
    // The age check may answer late, when this popup has gone; WhileThere guards the captured
    // pointer. After a refusal the buttons stay usable.
    const auto onChecked = WhileThere(*this, [this](bool isAllowed) {
        if (!isAllowed) return;
        DisableButtons();
        Close();
    });
    ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(currentPlacement, onChecked);
}

// Whoever may not watch another can still take what they have earned.
void PopupAdvertise::ViewMore() {
    ADsWrapper::Instance().CheckAgePolicy(WhileThere(*this, [this, placement = currentPlacement](bool isAllowed) {
        // The player may have tapped confirm while the age check was open; the reward is then on
        // its way and the extra advert is dropped.
        if (!isAllowed || _isRewarding) return;
        DisableButtons();
        // The placement is captured by value because this action runs after the popup has closed.
        // The age check is done, so the advert is started without a second one.
        StartRoutine(AnimateRewardAsync([placement] { ADsWrapper::Instance().TryViewAdvertise(placement, true); }));
    }));
}

void PopupAdvertise::DisableButtons() {
    BTN_close->interactable = false;
    for (const ActionButton* action : ActionButtons()) action->button->interactable = false;
}

int PopupAdvertise::HeartsDeclinedToday() { return DECLINED.Count(); }

// The reward

Routine PopupAdvertise::AnimateRewardAsync(std::function<void()> afterAction) {
    // Set before the first wait, so that Exit and ViewMore turn away taps from here on.
    _isRewarding = true;
    Bg()->GetComponent<CanvasGroup>()->interactable = false;
    for (const ActionButton* action : ActionButtons()) action->ShowEnabled(false);

    WaitForSignal thrown, landed;
    // The throw hangs on this animation event: without "particle" in "start" the routine would
    // wait for ever and the popup could not be closed.
    pipwick->RequireEvent("particle", "start");
    pipwick->Play("start", false, {}, [thrown](const std::string& event) {
        if (event == "particle") thrown.Signal();
    });
    co_await thrown.Wait();

    SoundManager::Instance().PlaySFX("UI_Use_Star");
    TXT_reward->gameObject->SetActive(false);
    OBJ_AdvertisingReward->Play("start");
    for (const auto& particles : {particle1, particle2}) particles->gameObject->SetActive(true);
    // The signal serves as the callback; the popup stays open until the reward has landed.
    EffectReward(currentReward, landed);
    co_await landed.Wait();

    co_await Seconds(CLOSE_DELAY);
    // Closing comes first, so the next advert doesn't start over a popup that is still in use.
    Close();
    if (afterAction) afterAction();
}

// Flies the reward from its picture to the matching counter and reports the landing once the
// counter is updated.
void PopupAdvertise::EffectReward(const ItemIdsData& reward, std::function<void()> onFinished) {
    const Vector3 source = IMG_reward->transform->Position();
    Vector3 goal = source;  // where there are no bars
    // The callback writes to a local variable, so a bar has to answer before Publish returns. If
    // none does, the reward stays at its source.
    MessageBroker::Publish(
        CanvasDepthChanger::MessagePosition{reward.GetRewardPositionKey(), [&goal](Vector3 bar) { goal = bar; }});

    const auto effector = Template::Load(RewardEffector::TEMPLATE)->Instantiate<RewardEffector>(transform);
    effector->transform->SetPosition(source);
    effector->SetOrder(sortingOrder() + EFFECT_ORDER);
    effector->onFinished = [reward, onFinished] {
        // Ends what HoldBackCounter began in PrevOpen, and does so before onFinished lets the
        // popup close.
        RewardShow::UpdateCounter(reward, true, true);
        onFinished();
    };
    effector->Play(reward, {goal.x, goal.y}, false);
}

void PopupAdvertise::Describe(Fields& field) {
    QorPopup::Describe(field);
    // The four buttons share the member names of ActionButton, so each part is bound by a name of
    // its own. These strings must match the names in the popup's layout.
    field("BTN_view", _view.button);
    field("IMG_viewEnable", _view.enabledImage);
    field("IMG_viewDisable", _view.disabledImage);
    field("TXT_viewEnable", _view.enabledText);
    field("TXT_viewDisable", _view.disabledText);
    field("BTN_confirm", _confirm.button);
    field("IMG_confirmEnable", _confirm.enabledImage);
    field("IMG_confirmDisable", _confirm.disabledImage);
    field("TXT_confirmEnable", _confirm.enabledText);
    field("TXT_confirmDisable", _confirm.disabledText);
    field("BTN_viewMore", _viewMore.button);
    field("IMG_viewMoreEnable", _viewMore.enabledImage);
    field("IMG_viewMoreDisable", _viewMore.disabledImage);
    field("TXT_viewMoreEnable", _viewMore.enabledText);
    field("TXT_viewMoreDisable", _viewMore.disabledText);
    field("BTN_confirm2", _confirm2.button);
    field("IMG_confirm2Enable", _confirm2.enabledImage);
    field("IMG_confirm2Disable", _confirm2.disabledImage);
    field("TXT_confirm2Enable", _confirm2.enabledText);
    field("TXT_confirm2Disable", _confirm2.disabledText);
    FIELDS(field, BTN_close, OBJ_AdvertisingReward, IMG_reward, IMG_rewardFx, TXT_title, TXT_desc, TXT_reward, curtain,
           pipwick, particle1, particle2);
}
