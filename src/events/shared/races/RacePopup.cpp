#include "events/shared/races/RacePopup.h"

#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/values/Fields.h"
#include "events/shared/races/RaceLeaders.h"
#include "events/shared/races/RaceResult.h"
#include "events/shared/races/RaceRow.h"
#include "events/shared/races/RaceTableView.h"
#include "events/shared/races/RewardClaim.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

using EventHelper::Standing;
using ProjectExtensions::Locale;

void RacePopup::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_block, BTN_close, BTN_info, BTN_gameStart, TXT_remainTime, TXT_gameStart, TXT_detail, tableView,
           leaders);
}

void RacePopup::PrevOpen() {
    QorPopup::PrevOpen();
    e = Race().RoundToShow(false);
    OBJ_block->SetActive(bool(e));
    isClickable = !e;
    if (!e) {
        RaceResult::ShowPlace(*TXT_detail, 0);
        return ChangePhase(E_PHASE::end);
    }
    if (Music()) SoundManager::Instance().PlayThemaBGM(Music());
    PrepareRace();
    ShowStanding();
    _timer.Start(*this, Co_Timer());
}

void RacePopup::PostOpen() {
    QorPopup::PostOpen();
    if (e) tableView->StartAnimation();
}

void RacePopup::PostClose() {
    if (e && Music() && !_nextStage.IsTaken()) SoundManager::Instance().StopThemaBGM();  // it goes on until the stage
    _nextStage.OnPopupClosed();
}

// The time, and what the button does

Routine RacePopup::Co_Timer() {
    const bool isRunning = e->GetLeftTime() > TimeSpan();
    ChangePhase(E_PHASE::playing);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, TextKeys().remainTime + "1", [this] { return e->GetLeftTime(); });
    if (isRunning) co_await Race().Co_AwaitResult(e->subevent_id);
    ChangePhase(E_PHASE::reward);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, TextKeys().remainTime + "2",
                                    [this] { return Race().TimeToClaim(*e); });
    ChangePhase(E_PHASE::end);
}

void RacePopup::ChangePhase(E_PHASE phase) {
    curPhase = phase;
    if (phase == E_PHASE::playing) TXT_gameStart->SetText(Locale(TextKeys().goToStage));
    if (phase == E_PHASE::reward) {
        TXT_gameStart->SetText(Locale(Race().HasPrize() ? "BT_GET_REWARD" : "BT_CONFIRM_RANK"));
        RaceResult::ShowOn(*TXT_detail, Race());
    }
    if (phase != E_PHASE::end) return;
    Race().ResetPushCache();
    TXT_gameStart->SetText(Locale("BT_CLOSE"));
    TXT_remainTime->SetText(Locale(TextKeys().remainTime + "3"));
}

void RacePopup::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsAnimating()) return;
    if (BTN_close == &button) return Close();
    if (!isClickable || SimpleLoading::IsShowing()) return;
    if (BTN_gameStart == &button) OnMainButton();
    else if (BTN_info == &button) ShowRules();
    else if (e) OnOwnButton(button);
}

void RacePopup::OnMainButton() {
    if (curPhase == E_PHASE::playing) _nextStage.GoAtOnce(*this);
    else if (curPhase == E_PHASE::reward) ClaimReward();
    else Close();
}

void RacePopup::ShowRules() {
    const auto onClosed = WhileThere(*this, [this](const Parameters&) {
        tableView->ChangeMyName();
        if (const auto mine = leaders->MyRow()) mine->ChangeMyName();
    });
    PopupManager::Instance().Show(Rules(), nullptr, onClosed);
}

// The standing

void RacePopup::ShowStanding() {
    const EventHelper::GroupRanking group = Race().GetSortedUsers();
    Race().FindRank();
    const Standing before = ReplaceSeen({EventHelper::RankOfPlayer(group), Race().Points()});
    Race().TellOvertaken(group, before.rank);
    leaders->Init(group, before);
    tableView->FixScroll();
    tableView->Init(group, before, [this] {
        tableView->UnfixScroll();
        StartRoutine(Co_ShowLeaders());
    });
}

Standing RacePopup::ReplaceFromSecondLook(const EventHelper::SeenStanding& seen, Standing now) const {
    const int race = e->subevent_id;
    return seen.Replace(race, seen.isOfRace.In(race).Get() ? now : Standing());
}

Routine RacePopup::Co_ShowLeaders() {
    co_await leaders->Co_ShowChange();
    isClickable = true;
    OBJ_block->SetActive(false);
    OnStandingShown();
}

// The reward

void RacePopup::ClaimReward() {
    RewardClaim{.popup = this,
                .race = Race(),
                .raceId = e->subevent_id,
                .showRank = [this] { return ShowFinalStanding(); },
                .showReward = [this](const UnseenRewards::Reward& prize) { ShowReward(prize); }}
        .Start();
}

int RacePopup::ShowFinalStanding() {
    const EventHelper::GroupRanking group = Race().GetSortedUsers();
    const Standing now{EventHelper::RankOfPlayer(group), Race().Points()};
    if (now.rank == 0) return 0;
    leaders->Init(group, now);
    tableView->Init(group, now, {});
    tableView->StartAnimation();
    return Race().FindRank();
}

void RacePopup::ShowReward(const UnseenRewards::Reward& prize) {
    RewardClaim::Show(prize, WhileThere(*this, [this] { Finish(); }));
}

void RacePopup::Finish() {
    _timer.Stop();
    ChangePhase(E_PHASE::end);
    if (e) ForgetSeen(e->subevent_id);
    Close();
}
