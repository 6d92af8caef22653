/*
 * Keeps the power and the points of a Punch race and turns the end of a stage into server calls.
 * The power is the progress data of the race, held between 0 and MAX_POWER on reading and on
 * writing. A clear earns points by the power before it, adds them to the backup and then raises
 * the power; a loss only lowers it. Points that can't be sent yet wait in the backup until
 * AddPendingPoints or the next clear takes them along. The standing is read from ServerModel.
 */
#include "events/punch/Punch.h"

#include "core/platform/NetworkHelper.h"
#include "data/model/records/races/PunchInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RaceReward.h"
#include "engine/values/Text.h"
#include "events/punch/PopupPunch.h"
#include "events/shared/StagePoints.h"
#include "server/Server.h"
#include "ui/popup/PopupManager.h"

namespace EventHelper {

// The power

static constexpr Setting PUNCH_START_POWER_LEVEL{"punch_start_power_level",
                                                 3};  // the power at the start of a punch race

int Punch::DEFAULT_PROGRESS() const {
    const int written = PUNCH_START_POWER_LEVEL();
    // A setting outside the range is pulled in: 5 becomes 3, and -1 becomes 0.
    return std::clamp(written, 0, MAX_POWER);
}

int Punch::GetPower(int version) const { return std::clamp(GetProgressData(version), 0, MAX_POWER); }

int Punch::PowerNow() const {
    const auto race = RoundOfStage();
    // 0 can also be the power of a running race, so it doesn't tell whether there is one.
    return race ? GetPower(*race) : 0;
}

ServerDatas::Batch Punch::ChangePower(int version, int by, bool isBatch) {
    // At either end the same value is written again: a clear at power 3 stays at 3, a loss at 0
    // stays at 0.
    return SetProgressData(version, std::clamp(GetPower(version) + by, 0, MAX_POWER), isBatch);
}

static constexpr Setting PUNCH_SCORE{"punch_score", "10,30,50,100"};  // points of a clear with each power

int Punch::GetScoreTable(int power) const {
    const auto points = Text::Split(PUNCH_SCORE(), ',');
    // With the default table power 2 gives 50. A power past the end of the table wraps around, and
    // a negative one counts as 0.
    return ExtensionMethod::IntValue(points[size_t(std::max(0, power)) % points.size()]);
}

// The standing

GroupRanking Punch::GetSortedUsers() const { return RankingOf(ServerModel::Instance().group_punch_info_set); }

int Punch::Points() const {
    const auto entry = ServerModel::Instance().punch_info;
    // 0 stands for a missing entry, here and in the two methods below.
    return entry ? ExtensionMethod::IntValue(entry->score) : 0;
}

int Punch::RaceOfEntry() const {
    const auto& entry = ServerModel::Instance().punch_info;
    return entry ? ExtensionMethod::IntValue(entry->race_id) : 0;
}

int Punch::ClaimedRank() const {
    const auto entry = ServerModel::Instance().punch_info;
    return entry ? ExtensionMethod::IntValue(entry->rank) : 0;
}

int Punch::PrevRank(int race) const { return PopupPunch::SEEN.In(race).rank; }

std::string Punch::PrizeOf(int rank) const { return PrizeIn(Statics::Instance().punch_reward, rank); }

void Punch::ShowPopup() const { PopupManager::Instance().Show<PopupPunch>(); }

// The calls

void Punch::AddStandingCalls(Json& calls, int) {
    calls.Add(Server::Instance().punch({}, true));
    calls.Add(Server::Instance().punch_group({}, true));
}

void Punch::AddPoints(Json& calls, int version, int points) {
    // Nothing is sent while the last reward is open; the points from UpdateClear remain in the
    // backup.
    if (MustWaitForLastReward(version)) return;
    const auto entry = ServerModel::Instance().punch_info;
    // Without an entry for this very race the punch call goes first, ahead of the score that needs
    // it.
    if (!entry || ExtensionMethod::IntValue(entry->race_id) != version) calls.Add(Server::Instance().punch({}, true));
    StagePoints::Add(calls, Server::Instance().punch_addScore({}, points, true),
                     {.event = EVENT_ID, .round = version, .backup = points});
}

void Punch::AddPendingPoints(Json& calls, int version) {
    // The backup holds the whole sum that is owed, so it is sent as it stands.
    if (const int points = GetBackupData(version); points > 0) AddPoints(calls, version, points);
}

std::optional<ClearReward> Punch::UpdateClear(Json& outJson, bool afterUpdated) {
    const auto race = RoundOfStage(afterUpdated);
    if (!race) return std::nullopt;
    // The power is read before it goes up. At power 1 with 10 points in the backup, the default
    // table gives a gain of 30 and 40 points to send.
    const int version = *race, gain = GetScoreTable(GetPower(version)), points = gain + GetBackupData(version);
    // Stored before the check for a connection, so that a clear made offline isn't lost.
    SetBackupData(version, points);
    if (NetworkHelper::IsOnline()) AddPoints(outJson, version, points);
    outJson.Add(IncreasePower(version, true));
    SetPowerDirty(-1);
    // Shows the gain of this stage alone, without the points that were still waiting.
    return ClearReward{gain, 0, FACTS.bundle, "icon_tobblecoin", ""};
}

void Punch::UpdateFail(Json& outJson, bool) {
    const auto race = RoundOfStage();
    if (!race) return;
    outJson.Add(DecreasePower(*race, true));
    SetPowerDirty(-1);
}

ServerDatas::Batch Punch::ClaimOfReward(int, int rank) const { return Server::Instance().punch_reward({}, rank, true); }

std::optional<ServerDatas::Batch> Punch::ServerBatch_ChangeNickName(int) {
    return Server::Instance().punch_changeNickname({}, true);
}

}  // namespace EventHelper
