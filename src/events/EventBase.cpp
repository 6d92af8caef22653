/*
 * Holds what live events have in common: finding their rounds, deciding what the world map shows,
 * and keeping each round's values. PreCheck reads the schedule into PreCheckedEvents, and Get
 * filters and orders that list for the present moment and player; nearly all questions about
 * rounds rest on these two. So PreCheck has to run before an event can appear open, except in the
 * in-game tester, where Get calls it itself. Progress, backup and date go to player flags in
 * pairs, so that a new round doesn't wipe out the one before it.
 */
#include "events/EventBase.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/Invitations.h"
#include "data/TimeManager.h"
#include "data/model/PlayerFlag.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/EventInvitation.h"
#include "server/Server.h"
#include "stage/records/Attempt.h"
#include "tools/TestManager.h"
#include "world/WorldMapManager.h"

namespace EventHelper {

void EventBase::Reset() {
    // Both lists belong to one player. Until the next PreCheck the event has no rounds.
    PreCheckedEvents.clear();
    _settled.clear();
}

// Rounds

void EventBase::PreCheck(bool uiOutOrEndTime) const {
    // Cleared before the bundle is checked, so an event whose pictures are still downloading has
    // no rounds at all rather than old ones.
    PreCheckedEvents.clear();
    if (!CheckBundleStatus()) return;
    PreCheckedEvents = PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, EventId(),
                                                              uiOutOrEndTime ? 0 : RewardTime());
}

EventBase::Rounds EventBase::Get(bool uiOutOrEndTime, bool isClearTime) const {
    if (GameConfig::INGAME_TESTER) PreCheck(uiOutOrEndTime);
    if (PreCheckedEvents.empty()) return {};
    // While a clear is booked the stage is already one higher. With a hurdle of 20, clearing stage
    // 19 makes it 20, and the extra one keeps that clear from counting.
    if (!GameConfig::INGAME_TESTER && ServerModel::Instance().currentStage() < HurdleLevel() + (isClearTime ? 1 : 0))
        return {};

    Rounds open;
    // The list may have been read a while ago, so each round is checked against the clock again.
    for (const auto& round : PreCheckedEvents)
        if (round->IsEnabled(uiOutOrEndTime ? 0 : RewardTime())) open.push_back(round);
    const auto isRunning = [](const auto& round) { return round->IsEnabled(); };
    if (open.size() < 2 || std::ranges::none_of(open, isRunning)) return open;
    // Two stable passes: running rounds go first, then those that are over but still owe something
    // go before them. With 7 over and 8 running the order is 8, 7, or 7, 8 if round 7 owes.
    std::ranges::stable_partition(open, isRunning);
    std::ranges::stable_partition(open, [&](const auto& round) { return !isRunning(round) && Owes(*round); });
    return open;
}

bool EventBase::Owes(const ServerStatics::PermanentEvent&) const { return false; }
bool EventBase::IsSettled(int round) const { return std::ranges::count(_settled, round) > 0; }

void EventBase::NoteAnswer(int round) {
    // An answer counts as final only if the round's time is up, since a running round can still
    // change. A round that isn't in the pre-checked list is passed over.
    const auto row = std::ranges::find(PreCheckedEvents, round, &ServerStatics::PermanentEvent::subevent_id);
    if (row != PreCheckedEvents.end() && (*row)->GetLeftTime() < TimeSpan()) _settled.push_back(round);
}

std::optional<int> EventBase::RoundOfStage(bool isClearTime) const {
    // During an attempt the round noted for it counts, whatever the schedule says by now.
    if (Attempt::IsOn()) return Attempt::RoundOf(EventId());
    const Rounds rounds = RoundsForStages(isClearTime);
    return rounds.empty() ? std::nullopt : std::optional(rounds.front()->subevent_id);
}

std::shared_ptr<ServerStatics::PermanentEvent> EventBase::RoundToShow(bool uiOutOrEndTime) const {
    const Rounds rounds = Get(uiOutOrEndTime, false);
    return rounds.empty() ? nullptr : std::make_shared<ServerStatics::PermanentEvent>(*rounds.front());
}

// Goes by the stage alone, so it also holds while no round is running.
bool EventBase::IsAnnounced() const { return ServerModel::Instance().currentStage() >= HurdleLevel(); }

int EventBase::HurdleLevel() const {
    switch (EventCategory()) {
        case E_EventCategory::SkinCollection:
        case E_EventCategory::SeasonOffer: return SkinEventHurdleLevel();
        case E_EventCategory::CommonCompetition: return CompetitionEventHurdleLevel();
        case E_EventCategory::Offer: return OfferEventHurdleLevel();
        default: return GetUnclassifiedEventHurdleLevel();
    }
}

// From which stage on single events are open: "13:20,38:5" for event 13 from stage 20, and event 38 from stage 5
static constexpr Setting UNCLASSIFIED_EVENT_HURDLE_MIN_LEVEL{"unclassified_event_hurdle_min_level", ""};

int EventBase::GetUnclassifiedEventHurdleLevel() const {
    constexpr int USUAL_LEVEL = 3;
    // The first entry with this event's id wins, and entries that aren't two parts around a colon
    // are skipped. With "13:20,38:5" event 13 gets 20, and event 7 the usual 3.
    for (const std::string& entry : Text::Split(UNCLASSIFIED_EVENT_HURDLE_MIN_LEVEL(), ','))
        if (const auto parts = Text::Split(entry, ':'); parts.size() == 2 && Text::ParseInt(parts[0]) == EventId())
            return ExtensionMethod::IntValue(parts[1]);
    return USUAL_LEVEL;
}

bool EventBase::IsTested() const { return GameConfig::IsTester() && TestManager::it().IsActiveEvent(EventId()); }

// On the world map

EventBase::FlowStatus EventBase::WorldMapFlowReason() const {
    // A reward is new while the stored mark differs from this round and kind. Without a
    // pre-checked round there is none to name, so nothing is new.
    const auto isNew = [this](bool isFinal) {
        return !PreCheckedEvents.empty() && !AlreadyRewardPopup(RoundOnMap(), isFinal);
    };
    // The order is the priority. A reward that was already shown doesn't block the reasons below
    // it.
    if (WorldMapKickCondition_EndReward() && isNew(true)) return FlowStatus::EndReward;
    if (WorldMapKickCondition_IntermediateReward() && isNew(false)) return FlowStatus::IntermediateReward;
    if (WorldMapKickCondition_Intro() && Invitations::IsFreeToday(InvitationOf(*this))) return FlowStatus::Intro;
    return WorldMapKickCondition_RankUpOrEtc() ? FlowStatus::RankUpOrEtc : FlowStatus::Off;
}

std::string InvitationOf(const EventBase& event) {
    // All offers share one invitation, so one of them uses up the day for the rest. Other events
    // have one for each world.
    if (event.EventCategory() == EventBase::E_EventCategory::Offer) return std::string(Invitations::OFFER);
    return Text::Format("{0}@{1}", event.EVENT_KEY(), int(GameConfig::GetWorldInfo()));
}

int EventBase::RoundOnMap() const {
    // Falls back to the pre-checked rounds when none is open to the player, so that the map still
    // has a round to name.
    const Rounds open = RunningOrInRewardTime();
    const Rounds& rounds = open.empty() ? PreCheckedEvents : open;
    return rounds.empty() ? 0 : rounds.front()->subevent_id;
}

bool EventBase::AlreadyRewardPopup(int raceId, bool isFinalOrSubReward) const {
    return SHOWN_REWARD.Of(EventId()).Get() == Text::Format("{0}_{1}", raceId, isFinalOrSubReward);
}

void EventBase::ConfirmRewardPopup(int raceId, bool isFinalOrSubReward) {
    SHOWN_REWARD.Of(EventId()).Set(Text::Format("{0}_{1}", raceId, isFinalOrSubReward));
}

void EventBase::ClearRewardPopup() { SHOWN_REWARD.Of(EventId()).Forget(); }

Ref<WorldMapUI> EventBase::WorldMapUI() {
    const auto map = WorldMapManager::Instance();
    return map ? map->worldMapUI() : nullptr;
}

Ref<Camera> EventBase::UiCamera() {
    const auto map = WorldMapManager::Instance();
    return map ? map->uiCamera() : nullptr;
}

Ref<WorldMapScriptEventManager> EventBase::ScriptEventManager() {
    const auto map = WorldMapManager::Instance();
    return map ? map->ScriptEventManager() : nullptr;
}

// Values in flags. What the last round has may still have to reach the server when the next one writes its own. So it
// goes to a second flag then.

namespace {

// A value kept in two flags: present has the newest round written, last an earlier one that a
// newer round pushed out.
template <class T> struct OfTwoRounds {
    RoundFlag<T> present, last;

    std::string KeyOf(int event) const { return present.KeyOf(event); }
    auto In(RoundId round) const {
        const auto value = present.In(round), earlier = last.In(round);
        // The second flag is only read when the first has nothing for this round.
        return !value.Has() && earlier.Has() ? earlier : value;
    }
    void Set(RoundId round, const T& value) const {
        // The stored text begins with its round number, up to the underscore. If present holds
        // "7_120" and round 8 writes, 120 moves to last under round 7 before present is
        // overwritten. A later write for round 7 finds 8 there and goes to last. A zero isn't
        // worth moving, and text without a number is treated as belonging to this round.
        const std::string text = UserFlagExtension::GetText(KeyOf(round.event));
        const int number = Text::ParseInt(text.substr(0, text.find('_'))).value_or(round.number);
        if (number > round.number) return last.In(round).Set(value);
        const RoundId earlier{round.event, number};
        if (number < round.number && !text.ends_with("_0")) last.In(earlier).Set(present.In(earlier).Get());
        present.In(round).Set(value);
    }
};

// Each event says itself how the progress of two devices comes together.
template <ETogether HOW>
constexpr OfTwoRounds<int> PROGRESS{RoundFlag<int>("PERMANENT_{0}", HOW), RoundFlag<int>("PERMANENT_{0}_LAST", HOW)};
// Both use the same flag names and differ only in how two devices are merged.
constexpr const auto &POINTS = PROGRESS<ETogether::POINTS>, &GAUGE = PROGRESS<ETogether::LATER>;

constexpr OfTwoRounds<int> BACKUP{RoundFlag<int>("BACKUP_{0}", ETogether::POINTS),
                                  RoundFlag<int>("BACKUP_{0}_LAST", ETogether::POINTS)};
constexpr OfTwoRounds<std::int64_t> DATE{RoundFlag<std::int64_t>("DATE_{0}"), RoundFlag<std::int64_t>("DATE_{0}_LAST")};

}  // namespace

// Reading through POINTS also serves gauges, because the flags are the same. A round without a
// value gives the event's default.
int EventBase::GetProgressData(int version) const { return POINTS.In(RoundOf(version)).Get(DEFAULT_PROGRESS()); }

ServerDatas::Batch EventBase::SetProgressData(int version, int value, bool) {
    (IsProgressCounted() ? POINTS : GAUGE).Set(RoundOf(version), value);
    return {};
}

ServerDatas::Batch EventBase::ResetProgressData(int version, bool isBatch) {
    // Skips the write when the value reads as 0. With a default other than 0, an unset round does
    // get a 0 written.
    return GetProgressData(version) == 0 ? ServerDatas::Batch() : SetProgressData(version, 0, isBatch);
}

int EventBase::GetBackupData(int version) const { return BACKUP.In(RoundOf(version)).Get(); }
void EventBase::SetBackupData(int version, int value) { BACKUP.Set(RoundOf(version), value); }

void EventBase::ResetBackupData(int version) {
    if (GetBackupData(version) != 0) SetBackupData(version, 0);
}

bool EventBase::HasDateData(int version) const { return DATE.In(RoundOf(version)).Has(); }

RoundTime EventBase::GetDateData(int version) const {
    const auto date = DATE.In(RoundOf(version));
    // The flag holds Unix milliseconds. An unset date gives an empty RoundTime; HasDateData tells
    // whether there is one.
    return date.Has() ? RoundTime(DateTime::FromUnixMilliseconds(double(date.Get()))) : RoundTime();
}

void EventBase::SetDateData(int version, RoundTime date) {
    DATE.Set(RoundOf(version), std::int64_t(TimeManager::GetUnixTimeStamp(date.Plain())));
}

// Keys

std::string EventBase::EVENT_KEY() const { return Text::Format("p:{0}", EventId()); }
// These keys name the flag of the present round, not the one of the last.
std::string EventBase::PermanentKey() const { return POINTS.KeyOf(EventId()); }
std::string EventBase::BackupKey() const { return BACKUP.KeyOf(EventId()); }
std::string EventBase::DateKey() const { return DATE.KeyOf(EventId()); }
std::string EventBase::GetCampaignKey(int raceId) const { return Text::Format("{0}_{1}", PermanentKey(), raceId); }

// Pictures

std::string EventBase::AssetBundlePath() const { return AssetbundleUrlExtension::GetPath(ASSETBUNDLE_KEY()); }

bool EventBase::CheckBundleStatus(std::string_view bundleId) {
    const std::string path = AssetbundleUrlExtension::GetPath(bundleId);
    // No path means nothing to wait for. Only a download in progress holds the event back; every
    // other status passes.
    return path.empty() || WorldMapAssetBundleManager::CheckBundleStatus(path) !=
                               WorldMapAssetBundleManager::EBundleStatus::Downloading;
}

Ref<Sprite> EventBase::GetRewardSprite() const { return BundleAsset<Sprite>(ASSETBUNDLE_KEY(), "default_reward_icon"); }

Ref<Sprite> EventBase::GetBadgeSprite(int eventId, int tier, bool largeOrSmall) {
    // The tier has two digits: tier 3 of event 20 in large is "badge_e_20_03_l".
    return Resources::Load<Sprite>(
        Text::Format("Textures/BadgeReward/badge_e_{0}_{1:D2}_{2}", eventId, tier, largeOrSmall ? "l" : "s"));
}

}  // namespace EventHelper
