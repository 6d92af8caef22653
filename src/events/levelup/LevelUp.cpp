/*
 * Decides who has a homework round, counts cleared stages up to the last target and tells which
 * rewards that count has earned. Get is the gate: the pull call, the introduction on the map and
 * the start button's skin ask it first. In the essential check Co_CheckEvent pays for ended
 * rounds; in the intro step it shows the invitation and, if that is confirmed, the puzzle popup.
 * The progress that UpdateClear writes keeps a round open in Get, even outside the range of
 * stages.
 */
#include "events/levelup/LevelUp.h"

#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "data/statics/Setting.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/LevelupReward.h"
#include "engine/values/Text.h"
#include "events/levelup/InGameTamsinController.h"
#include "events/levelup/PopupLevelUpIntro.h"
#include "server/Server.h"
#include "stage/InGameStarter.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/WorldMapUI.h"

namespace EventHelper {

EventBase::Rounds LevelUp::Get(bool isClearTime) const {
    if (InGameStarter::IsHighLevel() || PreCheckedEvents.empty()) return {};
    const bool hasBegun = GetProgressData(PreCheckedEvents.front()->subevent_id) > 0;
    // The || binds tighter than the ?:, so either reason alone yields the rounds.
    return hasBegun || IsWithinStages(isClearTime ? 1 : 0) ? PreCheckedEvents : Rounds();
}

// The first stage with Tamsin's homework
static constexpr Setting TAMSIN_LEVEL_UP_EVENT_START_OFFSET{"tamsin_level_up_event_start_offset", 1};

bool LevelUp::IsWithinStages(int clearedNow) const {
    const int first = TAMSIN_LEVEL_UP_EVENT_START_OFFSET();
    // At clear time the current stage has moved on already, so one is taken off: a current stage
    // of 2 means that stage 1 was cleared, which the default start still admits.
    const int stage = ServerModel::Instance().currentStage() - clearedNow;
    return first <= stage && stage <= LastStage();
}

// Stages before the last one in which there is no homework any more
static constexpr Setting TAMSIN_LEVEL_UP_EVENT_LAST_OFFSET{"tamsin_level_up_event_last_offset", 40};

// Those behind it would not be enough for a round.
int LevelUp::LastStage() {
    const int left = TAMSIN_LEVEL_UP_EVENT_LAST_OFFSET();
    // With 500 stages and the default of 40, stage 460 is the last one with homework.
    return ServerStatics::Stage::GetLastStage() - left;
}

bool LevelUp::IsAnnounced() const {
    return EventBase::IsAnnounced() && ServerModel::Instance().currentStage() <= LastStage();
}

int LevelUp::FullCount() {
    // The last entry of the table wins, so the highest target has to stand there. An empty table
    // leaves 1, which the gauge can still divide by.
    int count = 1;
    for (const auto& [id, reward] : Statics::Instance().levelup_reward) count = reward->target_stage;
    return count;
}

std::vector<int> LevelUp::EarnedIn(const Round& round) const {
    std::vector<int> earned;
    // With targets of 3 and 7, a progress of 5 earns only the first reward.
    for (const auto& [id, reward] : Statics::Instance().levelup_reward)
        if (reward->target_stage <= GetProgressData(round.subevent_id)) earned.push_back(reward->id);
    return earned;
}

std::optional<ClearReward> LevelUp::UpdateClear(Json& outJson, bool afterUpdated) {
    const auto round = RoundOfStage(afterUpdated);
    // Without a round the count is taken as full, so the next line neither adds anything nor
    // dereferences the empty round.
    const int count = round ? GetProgressData(*round) : FullCount();
    if (count < FullCount()) outJson.Add(SetProgressData(*round, count + 1, true));
    return std::nullopt;
}

void LevelUp::AddPullCalls(Json& calls) {
    if (const auto rounds = Get(false); !rounds.empty())
        calls.Add(Server::Instance().wreward({}, GetCampaignKey(rounds.front()->subevent_id), true));
}

// The introduction

// The popup before a stage notes in these flags that Tamsin has explained a round there.
bool LevelUp::WorldMapKickCondition_Intro() const {
    constexpr int MOST_INTRODUCTIONS = 3;
    const auto rounds = Get(false);
    if (rounds.empty()) return false;
    // As long as no round was ever noted, the introduction is due whatever the number of views;
    // after that it takes a new round and fewer than three views.
    if (!UserFlagExtension::LEVELUP_EVENT_INTRO.Has()) return true;
    return UserFlagExtension::LEVELUP_EVENT_INTRO.Get() != Text::From(rounds.front()->subevent_id) &&
           UserFlagExtension::LEVELUP_EVENT_INTRO_VIEW.Get() < MOST_INTRODUCTIONS;
}

// Whoever has cleared a stage of the round isn't introduced to it, so nothing else should wait for that.
EventBase::FlowStatus LevelUp::WorldMapFlowReason() const {
    const auto rounds = Get(false);
    const bool hasBegun = !rounds.empty() && GetProgressData(rounds.front()->subevent_id) > 0;
    return hasBegun ? FlowStatus::Off : EventBase::WorldMapFlowReason();
}

Routine LevelUp::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    // Stands before the look for a running round, because ended rounds must be paid for even when
    // no new one runs.
    if (reason == FlowStatus::EssentialCheck) PayForEndedRounds();
    const auto rounds = Get(false);
    if (reason != FlowStatus::Intro || rounds.empty()) co_return;
    if (skipProcess() || GetProgressData(rounds.front()->subevent_id) > 0) co_return;

    co_await Until([] { return PopupManager::Instance().hasNoPopup(); });  // above an alert it would be refused
    WaitForSignal closed, confirmed;
    PopupManager::Instance().Show<PopupLevelUpIntro>(nullptr, [closed, confirmed](const Parameters& answer) {
        using enum PopupLevelUpIntro::ClosedBy;
        // Confirmed is signalled before closed: the routine below wakes on closed and then asks
        // whether confirmed was set.
        if (answer.Get<PopupLevelUpIntro::ClosedBy>(PopupLevelUpIntro::CLOSED_BY) == CONFIRM_BUTTON) confirmed.Signal();
        closed.Signal();
    });
    co_await closed.Wait();
    // Fetched only after the wait, since the map may have gone while the popup was open.
    const auto map = WorldMapUI();
    if (!confirmed.GetSignal() || !map) co_return;

    WaitForSignal returned;
    map->ShowPopupPuzzle(returned);
    co_await returned.Wait();
}

// For as long as the round runs, unless a season has dressed the button.
void LevelUp::DressMap(::WorldMapUI& bars, UIBanner&) {
    using enum ::WorldMapUI::E_START_BT_SKIN;
    const auto skin = bars.GetStartBtSkinName();
    if (skin == NORMAL || skin == TAMSIN) bars.ChangeGameStartSkin(Get(false).empty() ? NORMAL : TAMSIN);
}

bool LevelUp::ActsInStage() const { return ServerModel::Instance().TamsinSupportChecker->IsPlaying(); }
Owned<InGameEventController> LevelUp::MakeStageController() const { return MakeOwned<InGameTamsinController>(); }

}  // namespace EventHelper
