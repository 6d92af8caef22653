/*
 * Shows the wheel of the current roulette event, draws a prize when the player spins, and presents
 * it in a second popup before closing. The prize is settled before the wheel slows down: OnSpin
 * checks the event, DrawReward fetches the result into _rewardItemIds, and ProcessSpin tells the
 * wheel to stop there. Once at rest, the wheel calls ShowReward. The exit button also serves as a
 * lock: while it is hidden, presses and the back button do nothing.
 */
#include "events/roulette/PopupHotTimeRoulette.h"

#include "data/OnceADay.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/RouletteReward.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "events/roulette/HotTimeRoulette.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "sound/SoundManager.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/WorldMapManager.h"

POPUP(PopupHotTimeRoulette, "WorldMap/Roulette", PopupAttribute::NO_BARS);

using PermanentEventExtension::HOT_TIME_ROULETTE;
using ServerStatics::PermanentEvent;
using UserFlagExtension::HOTTIME_ROULETTE_UPDATE_DATE;

static const OnceADay SPUN(HOTTIME_ROULETTE_UPDATE_DATE, OnceADay::OfEvent<HOT_TIME_ROULETTE>);

static PermanentEventExtension::Runs OpenRuns() {
    return PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, HOT_TIME_ROULETTE);
}
static PermanentEventExtension::Runs ShownRuns() {
    return PermanentEventExtension::GetEnableListForUI(Statics::Instance().permanent_event, HOT_TIME_ROULETTE);
}

int PopupHotTimeRoulette::GetUsableEventId() {
    const auto runs = ShownRuns();
    if (runs.empty()) return -1;
    const PermanentEvent& run = *runs.front();
    const auto lastSpin = RoundTime::Parse(HOTTIME_ROULETTE_UPDATE_DATE.Get());
    // A last spin between the run's start and its ui_out uses up the run, which gives -1. A flag
    // without a readable time counts as no spin. The result is the run's id, not the subevent_id
    // by which the wheel finds its prizes.
    return lastSpin && PermanentEvent::CheckTime(*lastSpin, run.start(), run.ui_out()) ? -1 : run.id;
}

void PopupHotTimeRoulette::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, _roulette, _btnExit);
}

// Opening and closing

void PopupHotTimeRoulette::Awake() {
    QorPopup::Awake();
    // Hidden until PostOpen, so that the wheel's entrance plays after the popup has opened.
    _roulette->gameObject->SetActive(false);
}

void PopupHotTimeRoulette::PrevOpen() {
    QorPopup::PrevOpen();
    const auto runs = OpenRuns();
    if (runs.empty()) TellExpired();
    else _roulette->Init([this] { ShowReward(); }, runs.front()->subevent_id);
    PutCharacterAbove(*this);
}

void PopupHotTimeRoulette::PostOpen() {
    QorPopup::PostOpen();
    _roulette->gameObject->SetActive(true);
    _roulette->Enter();
}

void PopupHotTimeRoulette::PrevClose() {
    QorPopup::PrevClose();
    RectTransform& place = *_roulette->GetComponent<RectTransform>();
    Tween::MoveAnchored(place, {place.AnchoredPosition().x, -1000}, 0.5);
}

void PopupHotTimeRoulette::OnButtonEvent(Button& button) {
    // OnSpin hides the exit button, so a second press can't start another draw while the wheel
    // turns.
    if (IsAnimating() || !_btnExit->IsActive()) return;
    if (button.gameObject == _btnExit) Exit();
    else OnSpin();
}

void PopupHotTimeRoulette::OnAndroidBackbutton() {
    if (_btnExit->IsActive()) QorPopup::OnAndroidBackbutton();
}

void PopupHotTimeRoulette::TellExpired(const std::string& title) {
    const auto leave = [self = Ref(this)] {
        // ProcessSpin can come here after it has set the wheel going, so the rolling sound is
        // stopped here as well. The popup may be gone by the time the alert closes, hence the
        // check of self.
        SoundManager::Instance().StopSFX("UI_Roulette_Roll");
        if (self) self->Exit();
    };
    SimplePopup::Alert("HOT_TIME_ROULETTE_EXPIRED", leave, title);
}

// The spin

void PopupHotTimeRoulette::OnSpin() {
    _btnExit->SetActive(false);
    const auto runs = OpenRuns();
    if (runs.empty() || !CheckUsable()) TellExpired();
    else ProcessSpin(runs.front()->subevent_id);
}

void PopupHotTimeRoulette::ProcessSpin(int inEventId) {
    // Spin comes before the draw: it lays out the prizes among which Stop looks for the drawn one,
    // and makes Stop wait for the shortest turning time.
    _roulette->Spin(inEventId);
    DrawReward(inEventId);
    if (_rewardItemIds.empty()) return TellExpired("POPUP_TITLE_COMMON_NOTICE");
    // The draw has just noted the spin, so this asks again whether one is left. If not, the map is
    // told that the event has ended.
    if (const auto map = WorldMapManager::Instance(); map && !CheckUsable())
        map->OnResponseTimeEvent(WorldMapManager::PERMANENT_EVENT, HOT_TIME_ROULETTE, TimeEventManager::EState::END);
    _roulette->Stop(_rewardItemIds);
}

// The prize and the record of the spin are kept together. Without a prize the player may try again.
void PopupHotTimeRoulette::DrawReward(int eventId) {
    const auto runs = ShownRuns();
    if (runs.empty()) return;
    // Lives to the end of the function, so the draw and SPUN.Note both fall within the one change.
    const OfflineValidationDataManager::OneChange change;
    ServerModel& model = ServerModel::Instance();
    // Cleared first, so that the result of an earlier draw can't pass for this one.
    model.roulette_reward = nullptr;
    Server::Instance().roulette({}, eventId, false);
    _rewardItemIds = model.roulette_reward ? model.roulette_reward->item_ids : "";
    // "0:0:0" counts as no prize, just like an empty result; both return before the spin is noted.
    if (_rewardItemIds == "0:0:0") _rewardItemIds.clear();
    if (_rewardItemIds.empty()) return;
    SPUN.Note();
}

void PopupHotTimeRoulette::ShowReward() {
    using enum PopupSubtitleMissionAllClear::EParam;
    // Both callbacks run later, when this popup may no longer exist, so they hold a Ref and check
    // it.
    const Ref self(this);
    // Items and receipt come from the same record. The receipt goes along as ON_OPENED, tied to
    // the opening of the reward popup and not to this call.
    const auto prize = UnseenRewards::Of("roulette");
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
        {{S_REWARD_ITEM_IDS, prize.items},
         {V_ITEM_APPEAR_POS, Vector3()},
         {B_UPDATE_FROM_SERVER_DATA, true},
         {B_ANGEL_DISABLE, true},
         {ON_OPENED, prize.receipt}},
        [self](const Parameters&) {
            if (self) self->Exit();
        },
        [self](const QorPopup& reward) {
            if (self) self->PutCharacterAbove(reward);
        });
}

void PopupHotTimeRoulette::PutCharacterAbove(const QorPopup& popup) {
    // The character has a canvas of its own, so it can be lifted apart from the wheel: first above
    // this popup, later above the reward. Over a popup at 100 it is drawn at 101.
    const auto canvas = _roulette->Character()->GetComponent<Canvas>();
    canvas->SetSortingLayer(popup.sortingLayerName());
    canvas->sortingOrder = popup.sortingOrder() + 1;
}
