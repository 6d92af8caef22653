/*
 * Runs the race popup from its opening to the drive-off. PrevOpen picks the round and starts the
 * timer; PostOpen then fills the ranking and rolls up the shutter. Co_Timer leads through the
 * phases, and ChangePhase sets text and buttons to match. They share e, the round on show: when it
 * is null the popup stays in its end phase, without timer or ranking.
 */
#include "events/taco_racing/PopupTacoRacing.h"

#include <algorithm>
#include <utility>

#include "assets/WorldMapAssetBundleManager.h"
#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/shared/races/RaceResult.h"
#include "events/shared/races/RewardClaim.h"
#include "events/taco_racing/PopupTacoRacingDetail.h"
#include "events/taco_racing/TacoRacing.h"
#include "events/taco_racing/TacoRacingTableView.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

using EventHelper::TacoRacing;
using ProjectExtensions::Locale;

POPUP(PopupTacoRacing, "Event/TacoRacing", PopupAttribute::NO_BARS);

static constexpr int PARTICLES_ABOVE = 10;        // the popup, in its sorting order
static constexpr float SECONDS_UNTIL_SHOWN = 20;  // the loading layer's spinner
static constexpr float SHUTTER_SPEED = 3;         // openings a second

void PopupTacoRacing::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_detail, BTN_goStage, BTN_getReward, TXT_getReward, TXT_remainTime, TXT_detail,
           RT_shutter, m_spine, flowerParticle, _tableView);
}

void PopupTacoRacing::PrevOpen() {
    QorPopup::PrevOpen();
    BTN_close->gameObject->SetActive(false);
    flowerParticle->gameObject->SetActive(false);
    e = TacoRacing::It().RoundToShow(false);
    // With no race to show, place 0 goes into the text and the end phase hides both lower buttons.
    // The return comes before the timer starts, because Co_Timer reads e at once.
    if (!e) {
        RaceResult::ShowPlace(*TXT_detail, 0);
        return ChangePhase(E_PHASE::end);
    }

    // Whoever has seen it needs no introduction. Behind one that is over, the next may have had its own already.
    if (e->GetLeftTime() > TimeSpan()) ELOCAL_DATA_KEY::TACO_RACING_SEASON.In(e->subevent_id).Set(true);
    // Touches come back through the callback that ShowRanking gives the table, or in OnDestroy if
    // the popup goes first.
    SetBlocked(true);
    TacoRacing::It().FindRank();
    TXT_getReward->SetText(Locale(TacoRacing::It().HasPrize() ? "BT_GET_REWARD" : "BT_CONFIRM_RANK"));
    PrepareCharacter();
    _timer.Start(*this, Co_Timer());
}

void PopupTacoRacing::PostOpen() {
    QorPopup::PostOpen();
    // Comes before the check of e, so that a popup without a race can still be left.
    BTN_close->gameObject->SetActive(true);
    if (!e) return;
    m_spine->timeScale = 1;
    // The list is held still until Co_ShowUpShutter has finished and lets it go.
    _tableView->FixScroll();
    ShowRanking();
    StartRoutine(Co_ShowUpShutter());
}

// The time, and which button there is

Routine PopupTacoRacing::Co_Timer() {
    // Noted before the countdown, since afterwards no time is left in either case. A race that
    // ends while the popup is open has to wait for its result; one that was over at the opening
    // skips that wait.
    const bool isRunning = e->GetLeftTime() > TimeSpan();
    ChangePhase(E_PHASE::playing);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_TACO_RACE_END_DATE_1", [this] { return e->GetLeftTime(); });
    if (isRunning) co_await TacoRacing::It().Co_AwaitResult(e->subevent_id);
    ChangePhase(E_PHASE::reward);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_TACO_RACE_END_DATE_2",
                                    [this] { return TacoRacing::It().TimeToClaim(*e); });
    ChangePhase(E_PHASE::end);
}

// At most one of the two buttons is active: the way to the stage while playing, the claim in the
// reward phase, neither at the end.
void PopupTacoRacing::ChangePhase(E_PHASE phase) {
    BTN_goStage->gameObject->SetActive(phase == E_PHASE::playing);
    BTN_getReward->gameObject->SetActive(phase == E_PHASE::reward);
    if (phase == E_PHASE::reward) RaceResult::ShowOn(*TXT_detail, TacoRacing::It());
    if (phase != E_PHASE::end) return;
    TXT_remainTime->SetText(Locale("POPUP_TACO_RACE_END_DATE_3"));
    TacoRacing::It().ResetPushCache();
}

void PopupTacoRacing::OnButtonEvent(Button& button) {
    // Drops touches while the loading layer is up, while the popup moves and once the drive-off
    // has begun, so a second tap can't start anything twice.
    if (SimpleLoading::IsShowing() || IsAnimating() || isClosing) return;
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) CloseWithAnimation();
    if (BTN_detail == &button) ShowRules();
    if (BTN_goStage == &button) _nextStage.Go(*this, [this] { CloseWithAnimation(); });
    if (BTN_getReward == &button) ClaimReward();
}

void PopupTacoRacing::ShowRules() {
    // The callback uses this popup's table but runs at a later time, so it goes through WhileThere
    // and not bare.
    PopupManager::Instance().Show<PopupTacoRacingDetail>(
        nullptr, WhileThere(*this, [this](const Parameters&) { _tableView->ChangeMyName(); }));
}

// The reward

void PopupTacoRacing::ClaimReward() {
    RewardClaim{.popup = this,
                .race = TacoRacing::It(),
                .raceId = e->subevent_id,
                .showRank = [this] { return ShowFinalStanding(); },
                .showReward = [this](const UnseenRewards::Reward& prize) { ShowReward(prize); }}
        .Start();
}

// Fills the ranking again and returns the rank for the claim. The table's animation starts at once
// here, while at the opening it waits for the shutter.
int PopupTacoRacing::ShowFinalStanding() {
    ShowRanking();
    _tableView->StartAnimation();
    return TacoRacing::It().FindRank();
}

void PopupTacoRacing::ShowReward(const UnseenRewards::Reward& prize) {
    const auto onClosed = WhileThere(*this, [this] {
        _timer.Stop();
        ChangePhase(E_PHASE::end);
        SEEN.Forget(e->subevent_id);
        Close();
    });
    RewardClaim::Show(prize, onClosed);
}

// The character

void PopupTacoRacing::PrepareCharacter() {
    flowerParticle->SetSortingLayer(sortingLayerName());
    // A popup at sorting order 50 puts the flowers at 60, in front of it.
    flowerParticle->sortingOrder = sortingOrder() + PARTICLES_ABOVE;
    m_spine->SetData(WorldMapAssetBundleManager::GetObject<SkeletonData>(TacoRacing::It().AssetBundlePath(),
                                                                         "UI_EVENTPOPUP_QUENBY_SkeletonData"));
    m_spine->SetSkin("hat2");
    m_spine->timeScale = 0;  // until the popup has opened
    // Given to the reward animation only, so the flowers stay hidden while the race runs. The
    // event's name must match to the letter.
    const auto celebrate = [this](const std::string& event) {
        if (event != "paticle") return;
        flowerParticle->gameObject->SetActive(true);
        flowerParticle->Play();
    };
    const bool isRunning = e->GetLeftTime() > TimeSpan();
    if (isRunning) m_spine->Play("TOBBLE_idle", true);
    else m_spine->Play("TOBBLE_reward", true, {}, celebrate);
}

void PopupTacoRacing::CloseWithAnimation() {
    // Without a race PrepareCharacter was skipped, so there is no figure to drive off.
    if (!e) return Close();
    // The first call gets the old value false and goes on; a later one gets true and stops. The
    // flag also makes OnButtonEvent deaf.
    if (std::exchange(isClosing, true)) return;
    m_spine->Play("TOBBLE_hide", false, [this](const std::string&) { Close(); });
    StartRoutine(Co_Crash());
}

// Sounds half a second into the drive-off. It needs nothing of the popup and can be static.
Routine PopupTacoRacing::Co_Crash() {
    co_await Seconds(0.5);
    SoundManager::Instance().PlaySFX("Truck_hitted");
}

// The ranking

Routine PopupTacoRacing::Co_ShowUpShutter() {
    // The full height is kept because each step scales it anew. With frames of 0.1 s, part grows
    // by 0.3 and the height shrinks to 0.7, 0.4 and 0.1 of the full one. The fourth step would
    // reach 1.2 and is capped at 1, so the shutter ends at exactly 0.
    const Vector2 shut = RT_shutter->SizeDelta();
    for (float part = 0; part < 1;) {
        co_await NextFrame();
        part = std::min(1.0f, part + float(Time::delta) * SHUTTER_SPEED);
        RT_shutter->SetSizeDelta({shut.x, shut.y * (1 - part)});
    }
    _tableView->StartAnimation();
    _tableView->UnfixScroll();
}

void PopupTacoRacing::ShowRanking() {
    TacoRacing& race = TacoRacing::It();
    const EventHelper::GroupRanking group = race.GetSortedUsers();
    const int rank = EventHelper::RankOfPlayer(group);
    // Replace stores the present standing and hands back the one before, from which the table
    // starts. A player without a rank leaves the stored one untouched and starts from an empty
    // Standing.
    const auto before = rank > 0 ? SEEN.Replace(e->subevent_id, {rank, race.Points()}) : EventHelper::Standing();
    race.TellOvertaken(group, before.rank);
    _tableView->Init(group, before, [this] { SetBlocked(false); });
}

// Assigning a new Hold gives up the former one, and an empty Hold blocks nothing.
void PopupTacoRacing::SetBlocked(bool isBlocked) {
    _touchesWait = isBlocked ? SimpleLoading::Show(SECONDS_UNTIL_SHOWN) : SimpleLoading::Hold();
}
