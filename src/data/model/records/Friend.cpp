/*
 * Keeps what the player may do with a friend and looks up what is shown about them. Hearts,
 * requests and invitations share one scheme: a text holds the time of the last one, and
 * HasCooledDown and CoolDownLeft compare it with the server's clock and an interval from the
 * settings. The Set methods stamp the present time at once, and the two Return methods undo that
 * for hearts. Ranks, stage, name and picture aren't stored here but found in ServerModel and the
 * Facebook friend list by the friend's ids.
 */
#include "data/model/records/Friend.h"

#include <climits>
#include <cmath>

#include "account/QorVXP.h"
#include "account/platform/Result.h"
#include "core/ExtensionMethod.h"
#include "data/TimeManager.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserData.h"
#include "data/model/records/friends/FriendRanking.h"
#include "data/model/records/friends/FriendStage.h"
#include "data/statics/Setting.h"
#include "data/statics/rewards/RankingFinalReward.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"

static const ReplyKey FRIEND_SET("friend_set", &QorServerModel::friend_set);

void ServerDatas::Friend::Describe(Fields& field) {
    FIELDS(field, user_id, inv_cv, invite_cnt, user_data, player_id);
    field("platform_id", platform_id, Fields::ONLY_CACHED);
    field("invite_snd_tm", invite_snd_tm, Fields::ONLY_CACHED);
    field("heart_snd_tm", heart_snd_tm, Fields::ONLY_CACHED);
    field("heart_rqt_tm", heart_rqt_tm, Fields::ONLY_CACHED);
    FIELDS(field, closeness_pt, facebook_id);
}

void ServerDatas::Friend::DecodeFromCustomData(const Json& json) {
    if (json.Has("user_data") && !user_data) user_data = std::make_shared<UserData>();  // it was no object
    // Describe marks these four as cached only, so they are taken from the object by hand. An
    // absent member leaves its field alone.
    if (json.Has("platform_id")) platform_id = json["platform_id"].AsText();
    if (json.Has("invite_snd_tm")) invite_snd_tm = json["invite_snd_tm"].AsText();
    if (json.Has("heart_snd_tm")) heart_snd_tm = json["heart_snd_tm"].AsText();
    if (json.Has("heart_rqt_tm")) heart_rqt_tm = json["heart_rqt_tm"].AsText();
}

// The server wants a time even for what has never happened.
void ServerDatas::Friend::EncodeToCustomData(Json& json) const {
    const auto orNever = [](const std::string& time) { return ExtensionMethod::IsNullOrEmpty(time) ? "0" : time; };
    json.Set("invite_snd_tm", orNever(invite_snd_tm));
    json.Set("heart_snd_tm", orNever(heart_snd_tm));
    json.Set("heart_rqt_tm", orNever(heart_rqt_tm));
}

namespace ServerDatas {

// Hearts and invitations

static constexpr Setting HEART_SEND_INTERVAL{"heart_send_interval", 0};  // minutes until a friend gets another heart
// Minutes until a friend can be asked for a heart again
static constexpr Setting HEART_REQUEST_INTERVAL{"heart_request_interval", 0};
// Minutes until a friend can be invited again
static constexpr Setting INVITE_FRIEND_INTERVAL{"invite_friend_interval", 0};
// Minutes away after which a friend sleeps; nothing asks for that at present
static constexpr Setting SLEEP_USER_INTERVAL{"sleep_user_interval", 0};

static std::string ServerNowAsText() { return Text::From(std::int64_t(TimeManager::GetUnixTimeStampServerNow())); }

static double SecondsSince(const std::string& time) {
    // Both times are in ms: from 1000000 to 1090000 it is 90 seconds.
    return (TimeManager::GetUnixTimeStampServerNow() - ExtensionMethod::DoubleValue(time)) / 1000;
}

static bool HasCooledDown(const std::string& time, Setting<int> minutes) {
    // The wait must be exceeded, not just reached: with 2 minutes, 120 seconds are still too few.
    // A time of "0" counts from 1970 and has long cooled down.
    return ExtensionMethod::IsNullOrEmpty(time) || SecondsSince(time) > minutes() * 60.0;
}

static TimeSpan CoolDownLeft(const std::string& time, Setting<int> minutes) {
    // Parts of a second are dropped and a time ahead of the server's clock counts as no time
    // passed. With 2 minutes, 90.7 seconds leave 30, and 150 leave -30. An empty time gives the
    // full wait although HasCooledDown lets it pass, so ask the matching IsAvailable method first.
    const double elapsed = time.empty() ? 0 : std::max(0.0, std::trunc(SecondsSince(time)));
    return TimeSpan::FromSeconds(minutes() * 60.0 - elapsed);
}

Friend::HeartStatus Friend::GetHeartStatus() const {
    // Sending comes before requesting when both are possible. Deny is never returned here.
    if (IsAvailableHeartSend()) return HeartStatus::Send;
    return IsAvailableHeartRequest() ? HeartStatus::Request : HeartStatus::Waiting;
}

bool Friend::IsAvailableHeartSend() const { return HasCooledDown(heart_snd_tm, HEART_SEND_INTERVAL); }
bool Friend::IsAvailableHeartRequest() const { return HasCooledDown(heart_rqt_tm, HEART_REQUEST_INTERVAL); }

bool Friend::IsAvailableInvite() const {
    // Without a platform_id there is nobody to invite, however long ago the last invitation was.
    return !ExtensionMethod::IsNullOrEmpty(platform_id) && HasCooledDown(invite_snd_tm, INVITE_FRIEND_INTERVAL);
}

TimeSpan Friend::GetTimeSpan_AvailableHeartSend() const { return CoolDownLeft(heart_snd_tm, HEART_SEND_INTERVAL); }

TimeSpan Friend::GetTimeSpan_AvailableHeartRequest() const {
    return CoolDownLeft(heart_rqt_tm, HEART_REQUEST_INTERVAL);
}

TimeSpan Friend::GetTimeSpan_AvailableInviteFriend() const {
    return CoolDownLeft(invite_snd_tm, INVITE_FRIEND_INTERVAL);
}

void Friend::SetSendHeartTime() {
    // exchange stores the new time and hands back the old one for ReturnToSendHeartTime.
    prev_heart_snd_tm = std::exchange(heart_snd_tm, ServerNowAsText());
    // The increment comes after the copy: 4 points are remembered as 4 and become 5.
    prev_closeness_pt = closeness_pt++;
}

void Friend::ReturnToSendHeartTime() {
    // Goes back one step only. prev_closeness_pt is shared with requests, so this must run before
    // SetHeartRequestTime overwrites it.
    heart_snd_tm = prev_heart_snd_tm;
    closeness_pt = prev_closeness_pt;
}

void Friend::SetHeartRequestTime() {
    prev_heart_rqt_tm = std::exchange(heart_rqt_tm, ServerNowAsText());
    // A request raises closeness just as a sent heart does, and ReturnToRequestHeartTime takes the
    // point back.
    prev_closeness_pt = closeness_pt++;
}

void Friend::ReturnToRequestHeartTime() {
    heart_rqt_tm = prev_heart_rqt_tm;
    closeness_pt = prev_closeness_pt;
}

// The campaign to which invitations belong
static constexpr Setting INVITE_CAMPAIGN_VERSION{"invite_campaign_version", ""};

void Friend::SetInviteTime() {
    inv_cv = INVITE_CAMPAIGN_VERSION();
    // The count is kept as text: "2" becomes "3". It is widened before adding so that the largest
    // int can't overflow. Unlike the heart methods, this one remembers no earlier values to return
    // to.
    invite_cnt = Text::From(std::int64_t(ExtensionMethod::IntValue(invite_cnt)) + 1);
    invite_snd_tm = ServerNowAsText();
}

bool Friend::CheckSleep(int minutes) const {
    // Without user_data the last session is unknown, and the friend counts as awake.
    if (!user_data) return false;
    const double now = TimeManager::GetUnixTimeStampServerNow() / 1000;
    // Reaching the limit is enough here, whereas the cooldowns above must be exceeded.
    return now - ExtensionMethod::DoubleValue(user_data->sess_tm) >= minutes * 60.0;
}

// The setting must be given: its default of 0 minutes would make practically everyone with
// user_data a sleeper.
bool Friend::IsSleepUser() const { return SLEEP_USER_INTERVAL.IsGiven() && CheckSleep(SLEEP_USER_INTERVAL()); }

void Friend::SetMsgDisable(bool disable) {
    // A friend may have no user_data yet; it is made here so that the choice has a place to be
    // kept.
    if (!user_data) user_data = std::make_shared<UserData>();
    user_data->SetStatusMsgBlock(disable);
}

// Ranks

static int RankAmong(const auto& ranking, const std::string& userId) {
    // The first place with this id counts. Lists may hold null entries, which are passed over.
    for (const auto& place : ranking)
        if (place && place->user_id == userId) return place->rank;
    return 0;
}

int Friend::GetHighLevelRank() const {
    const ServerModel& model = ServerModel::Instance();
    // The list is consulted only once the model says that the ranking was checked; until then the
    // friend has no rank.
    return model.CheckedHighLevelRank() ? RankAmong(model.friend_ranking_list, user_id) : 0;
}

bool Friend::HasRoyaleBadge() const {
    const ServerModel& model = ServerModel::Instance();
    // The badge is for first place alone.
    return model.CheckedRoyaleRank() && RankAmong(model.royale_friend_ranking_list, user_id) == 1;
}

std::shared_ptr<ServerStatics::RankingFinalReward> Friend::GetRankInfo() const {
    const int rank = GetHighLevelRank();
    // 0 means no rank and would sort ahead of first place, so an unranked friend is looked up as
    // the very last instead.
    return ServerStatics::RankingFinalReward::GetByRank(rank > 0 ? rank : INT_MAX);
}

int Friend::GetStageNumber() const {
    const auto progress = ServerModel::Instance().friend_stage_set.Get(platform_id);
    // Friends without a platform_id or without known progress are shown at stage 1.
    if (ExtensionMethod::IsNullOrEmpty(platform_id) || !progress) return 1;
    return ExtensionMethod::IntValue(progress->current_stage);
}

// Name and picture

static std::shared_ptr<QorParlo::Model::FacebookFriend> AtFacebook(const std::string& id) {
    // An empty id is never looked up. Callers must expect null, both for that and for a friend who
    // isn't in the list.
    return id.empty() ? nullptr : QorVXP::singleton().CachedFacebookFriendList().Get(id);
}

std::string Friend::GetNickname() const {
    const auto known = AtFacebook(facebook_id);
    if (!known) return ProjectExtensions::Locale("UNKNOWN_USER_NAME");
    return SNS::User::FitName(known->name);
}

std::string Friend::GetProfileUrl() const {
    const auto known = AtFacebook(facebook_id);
    return known ? known->picture.data.url : "";
}

}  // namespace ServerDatas
