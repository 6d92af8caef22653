#include "events/EventBase.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/Invitations.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserFlag.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/EventInvitation.h"
#include "server/Server.h"
#include "stage/records/Attempt.h"
#include "storage/LocalDataManager.h"
#include "tools/TestManager.h"
#include "world/WorldMapManager.h"

namespace EventHelper {

int EventFacts::RewardTime() const {
    return rewardTimeKey ? ExtensionMethod::Get(Statics::Instance().systems, rewardTimeKey, rewardHours) : rewardHours;
}

void EventBase::Reset() {
    _progress = _backup = std::nullopt;
    PreCheckedEvents.clear();
    _settled.clear();
}

// Rounds

void EventBase::PreCheck(bool uiOutOrEndTime) const {
    PreCheckedEvents.clear();
    if (!CheckBundleStatus()) return;
    PreCheckedEvents = PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, EventId(),
                                                              uiOutOrEndTime ? 0 : RewardTime());
}

EventBase::Rounds EventBase::Get(bool uiOutOrEndTime, bool isClearTime) const {
    if (GameConfig::INGAME_TESTER) PreCheck(uiOutOrEndTime);
    if (PreCheckedEvents.empty()) return {};
    if (!GameConfig::INGAME_TESTER && ServerModel::Instance().currentStage() < HurdleLevel() + (isClearTime ? 1 : 0))
        return {};

    Rounds open;
    for (const auto& round : PreCheckedEvents)
        if (round->IsEnabled(uiOutOrEndTime ? 0 : RewardTime())) open.push_back(round);
    const auto isRunning = [](const auto& round) { return round->IsEnabled(); };
    if (open.size() < 2 || std::ranges::none_of(open, isRunning)) return open;
    std::ranges::stable_partition(open, isRunning);
    std::ranges::stable_partition(open, [&](const auto& round) { return !isRunning(round) && Owes(*round); });
    return open;
}

bool EventBase::Owes(const ServerStatics::PermanentEvent&) const { return false; }
bool EventBase::IsSettled(int round) const { return std::ranges::count(_settled, round) > 0; }

void EventBase::NoteAnswer(int round) {
    const auto row = std::ranges::find(PreCheckedEvents, round, &ServerStatics::PermanentEvent::subevent_id);
    if (row != PreCheckedEvents.end() && (*row)->GetLeftTime() < TimeSpan()) _settled.push_back(round);
}

std::optional<int> EventBase::RoundOfStage(bool isClearTime) const {
    if (Attempt::IsOn()) return Attempt::RoundOf(EventId());
    const Rounds rounds = RoundsForStages(isClearTime);
    return rounds.empty() ? std::nullopt : std::optional(rounds.front()->subevent_id);
}

std::shared_ptr<ServerStatics::PermanentEvent> EventBase::RoundToShow(bool uiOutOrEndTime) const {
    const Rounds rounds = Get(uiOutOrEndTime, false);
    return rounds.empty() ? nullptr : std::make_shared<ServerStatics::PermanentEvent>(*rounds.front());
}

int EventBase::HurdleLevel() const {
    switch (EventCategory()) {
        case E_EventCategory::SkinCollection:
        case E_EventCategory::SeasonOffer: return SkinEventHurdleLevel();
        case E_EventCategory::CommonCompetition: return CompetitionEventHurdleLevel();
        case E_EventCategory::Offer: return OfferEventHurdleLevel();
        default: return GetUnclassifiedEventHurdleLevel();
    }
}

// The setting reads "13:20,38:5": event 13 from stage 20, event 38 from stage 5.
int EventBase::GetUnclassifiedEventHurdleLevel() const {
    const std::string levels =
        ExtensionMethod::Get(Statics::Instance().systems, ESystem::UNCLASSIFIED_EVENT_HURDLE_MIN_LEVEL, "");
    for (const std::string& entry : Text::Split(levels, ','))
        if (const auto parts = Text::Split(entry, ':'); parts.size() == 2 && Text::ParseInt(parts[0]) == EventId())
            return ExtensionMethod::IntValue(parts[1]);
    return USUAL_HURDLE_LEVEL;
}

bool EventBase::IsTested() const { return GameConfig::IsTester() && TestManager::it().IsActiveEvent(EventId()); }

// On the world map

EventBase::FlowStatus EventBase::WorldMapFlowReason() const {
    const auto isNew = [this](bool isFinal) {
        return !PreCheckedEvents.empty() && !AlreadyRewardPopup(RoundOnMap(), isFinal);
    };
    if (WorldMapKickCondition_EndReward() && isNew(true)) return FlowStatus::EndReward;
    if (WorldMapKickCondition_IntermediateReward() && isNew(false)) return FlowStatus::IntermediateReward;
    if (WorldMapKickCondition_Intro() && Invitations::IsFreeToday(InvitationOf(*this))) return FlowStatus::Intro;
    return WorldMapKickCondition_RankUpOrEtc() ? FlowStatus::RankUpOrEtc : FlowStatus::Off;
}

std::string InvitationOf(const EventBase& event) {
    if (event.EventCategory() == EventBase::E_EventCategory::Offer) return std::string(Invitations::OFFER);
    return Text::Format("{0}@{1}", event.EVENT_KEY(), int(GameConfig::GetWorldInfo()));
}

int EventBase::RoundOnMap() const {
    const Rounds open = EventBase::Get(false, false);
    const Rounds& rounds = open.empty() ? PreCheckedEvents : open;
    return rounds.empty() ? 0 : rounds.front()->subevent_id;
}

bool EventBase::AlreadyRewardPopup(int raceId, bool isFinalOrSubReward) const {
    return LocalDataManager::Instance().GetUserData<std::string>(RewardPopupKey()) ==
           Text::Format("{0}_{1}", raceId, isFinalOrSubReward);
}

void EventBase::ConfirmRewardPopup(int raceId, bool isFinalOrSubReward) {
    LocalDataManager::Instance().SetUserData<std::string>(RewardPopupKey(),
                                                          Text::Format("{0}_{1}", raceId, isFinalOrSubReward), true);
}

void EventBase::ClearRewardPopup() { LocalDataManager::Instance().ResetUserData<std::string>(RewardPopupKey()); }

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

// Values in flags. A flag reads "7_2": the value 2 of round 7.

static std::optional<std::int64_t> ReadRoundFlag(const std::string& key, int version) {
    const auto flag = ServerModel::Instance().user_flag_set.Get(key);
    if (!flag) return std::nullopt;
    const auto parts = Text::Split(flag->value, '_');
    return parts.size() == 2 && Text::ParseInt(parts[0]) == version ? Text::ParseLong(parts[1]) : std::nullopt;
}

static ServerDatas::Batch WriteRoundFlag(const std::string& key, int version, std::int64_t value, bool isBatch) {
    return Server::Instance().userflag_update({}, key, Text::Format("{0}_{1}", version, value), isBatch);
}

// The cache knows its round, since the next one may begin while the game runs.
int EventBase::Read(std::optional<Cached>& cache, const std::string& key, int version, int otherwise) {
    if (!cache || cache->version != version)
        cache = Cached{version, int(ReadRoundFlag(key, version).value_or(otherwise))};
    return cache->value;
}

int EventBase::GetProgressData(int version) const {
    return Read(_progress, PermanentKey(), version, DEFAULT_PROGRESS());
}

ServerDatas::Batch EventBase::SetProgressData(int version, int value, bool isBatch) {
    _progress = Cached{version, value};
    return WriteRoundFlag(PermanentKey(), version, value, isBatch);
}

ServerDatas::Batch EventBase::ResetProgressData(int version, bool isBatch) {
    return GetProgressData(version) == 0 ? ServerDatas::Batch() : SetProgressData(version, 0, isBatch);
}

int EventBase::GetBackupData(int version) const { return Read(_backup, BackupKey(), version, 0); }

void EventBase::SetBackupData(int version, int value) {
    _backup = Cached{version, value};
    WriteRoundFlag(BackupKey(), version, value, false);
}

void EventBase::ResetBackupData(int version) {
    if (GetBackupData(version) != 0) SetBackupData(version, 0);
}

bool EventBase::HasDateData(int version) const { return ReadRoundFlag(DateKey(), version).has_value(); }

RoundTime EventBase::GetDateData(int version) const {
    const auto milliseconds = ReadRoundFlag(DateKey(), version);
    return milliseconds ? RoundTime(DateTime::FromUnixMilliseconds(double(*milliseconds))) : RoundTime();
}

void EventBase::SetDateData(int version, RoundTime date) {
    WriteRoundFlag(DateKey(), version, std::int64_t(TimeManager::GetUnixTimeStamp(date.Plain())), false);
}

// Keys

std::string EventBase::EVENT_KEY() const { return Text::Format("p:{0}", EventId()); }
std::string EventBase::PermanentKey() const { return Text::Format("PERMANENT_{0}", EventId()); }
std::string EventBase::BackupKey() const { return Text::Format("BACKUP_{0}", EventId()); }
std::string EventBase::DateKey() const { return Text::Format("DATE_{0}", EventId()); }
std::string EventBase::GetCampaignKey(int raceId) const { return Text::Format("{0}_{1}", PermanentKey(), raceId); }
std::string EventBase::RewardPopupKey() const { return Text::Format("event_reward_{0}", EventId()); }

// Pictures

std::string EventBase::AssetBundlePath() const { return AssetbundleUrlExtension::GetPath(ASSETBUNDLE_KEY()); }

bool EventBase::CheckBundleStatus(std::string_view bundleId) {
    const std::string path = AssetbundleUrlExtension::GetPath(bundleId);
    return path.empty() || WorldMapAssetBundleManager::CheckBundleStatus(path) !=
                               WorldMapAssetBundleManager::EBundleStatus::Downloading;
}

Ref<Sprite> EventBase::GetRewardSprite() const { return BundleAsset<Sprite>(ASSETBUNDLE_KEY(), "default_reward_icon"); }

Ref<Sprite> EventBase::GetBadgeSprite(int eventId, int tier, bool largeOrSmall) {
    return Resources::Load<Sprite>(
        Text::Format("Textures/BadgeReward/badge_e_{0}_{1:D2}_{2}", eventId, tier, largeOrSmall ? "l" : "s"));
}

}  // namespace EventHelper
