#include "team/TeamSystemHelper.h"

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "data/PermanentEventExtension.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamChatInfo.h"
#include "data/model/records/team/TeamHelpInfo.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/team/TeamNotice.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/team/Team.h"
#include "engine/interface/Image.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

template <class T> static auto TeamSetting(std::string_view key, T otherwise) {
    return TeamSystemHelper::Get(Statics::Instance().team, key, otherwise);
}

int TeamSystemHelper::Get(const Settings& data, std::string_view key, int otherwise) {
    const auto row = data.Get(key);
    return row ? ExtensionMethod::IntValue(row->value) : otherwise;
}

float TeamSystemHelper::Get(const Settings& data, std::string_view key, float otherwise) {
    const auto row = data.Get(key);
    return row ? ExtensionMethod::FloatValue(row->value) : otherwise;
}

std::string TeamSystemHelper::Get(const Settings& data, std::string_view key, std::string_view otherwise) {
    const auto row = data.Get(key);
    return row ? row->value : std::string(otherwise);
}

std::string TeamSystemHelper::BundleUrl() { return AssetbundleUrlExtension::GetPath(BUNDLE_KEY); }

Ref<Sprite> TeamSystemHelper::GetSprite(std::string_view name) {
    return WorldMapAssetBundleManager::GetObject<Sprite>(BundleUrl(), name);
}

void TeamSystemHelper::ShowSprite(Ref<Image> image, std::string_view name) {
    if (const auto sprite = GetSprite(name)) image->sprite = sprite;
}

// The player

static bool HasTeam() {
    const auto& me = ServerModel::Instance().my_team_user_info;
    return me && me->IsValidMember();
}

bool TeamSystemHelper::IsValidMember() { return HasTeam() && !ServerModel::Instance().my_team_user_info_list.empty(); }

int TeamSystemHelper::UserID() {
    const auto& me = ServerModel::Instance().my_team_user_info;
    return me ? me->user_id : 0;
}

int TeamSystemHelper::TeamID() {
    const auto& team = ServerModel::Instance().my_team_info;
    return team && HasTeam() ? team->id : 0;
}

bool TeamSystemHelper::CheckNewIcon(std::string_view position) {
    const auto& news = ServerModel::Instance().team_notice;
    if (!news) return false;
    if (position == "home") return news->CheckNewIconHeart();
    if (position == "member") return news->CheckNewIconJoin();
    return position == "all" && (news->CheckNewIconHeart() || news->CheckNewIconJoin()) && IsValidMember();
}

std::string TeamSystemHelper::BlogUrl() { return TeamSetting(BLOG_URL, ""); }

// The chat

int TeamSystemHelper::RefreshTimeDefault() { return TeamSetting(AUTO_REFRESH_TIME_DEFAULT, 5); }
int TeamSystemHelper::RefreshTimeMin() { return TeamSetting(AUTO_REFRESH_TIME_MIN, 2); }
int TeamSystemHelper::RefreshTimeMax() { return TeamSetting(AUTO_REFRESH_TIME_MAX, 20); }
float TeamSystemHelper::RefreshTimeRate() { return TeamSetting(AUTO_REFRESH_TIME_RATE, 2.0f); }
int TeamSystemHelper::ChatLimitCount() { return TeamSetting(CHAT_LIMIT_COUNT, 10); }
int TeamSystemHelper::NoticePeriodTime() { return TeamSetting(CHAT_NOTICE_TIME, 15); }

// The setting is {"notice": [{"event_id": 0, "content": "KEY_1,KEY_2"}, ...]}.
std::vector<std::string> TeamSystemHelper::Notices() {
    std::vector<std::string> keys;
    for (const Json notice : Json::Parse(TeamSetting(CHAT_NOTICE, ""))["notice"].Items()) {
        const int event = notice["event_id"].AsInt();
        if (event != 0 && PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, event).empty())
            continue;
        for (std::string& key : Text::Split(notice["content"].View(), ',')) keys.push_back(std::move(key));
    }
    return keys;
}

TimeSpan TeamSystemHelper::GetChatRemainedTime(const ServerDatas::TeamUserInfo& member) {
    const double seconds = ExtensionMethod::DoubleValue(member.chat_restrict);
    return TimeManager::GetTimeFromUnixTimeStamp(seconds, false) - ServerModel::Instance().serverTime();
}

bool TeamSystemHelper::IsMine(const ServerDatas::TeamChatInfo& line) { return line.user_id == UserID(); }

// Asking for hearts

double TeamSystemHelper::HeartCoolTime() { return TeamSetting(HEART_ASK_COOL_TIME, 480); }

TimeSpan TeamSystemHelper::GetHelpRemainedTime() {
    const ServerModel& player = ServerModel::Instance();
    const double asked = ExtensionMethod::DoubleValue(player.team_last_ask_tm.value_or(""));
    return TimeManager::GetTimeFromUnixTimeStamp(asked, true).AddMinutes(HeartCoolTime()) - player.serverTime();
}

bool TeamSystemHelper::IsFull(const ServerDatas::TeamHelpInfo& request) { return request.Slots().back(); }

bool TeamSystemHelper::IsMine(const ServerDatas::TeamHelpInfo& request) { return request.user_id == UserID(); }

// The burrito event

int TeamSystemHelper::TeamBurritoEventGoalPoint() { return TeamSetting(EVENT_BURRITO_GOAL_POINT, 5000); }

int TeamSystemHelper::TeamBurritoPoint(bool isHardStage) {
    const std::string points = TeamSetting(EVENT_BURRITO_POINT_INFO, "10:15");
    return ExtensionMethod::IntValue(ExtensionMethod::PartOf(points, isHardStage ? 1 : 0, ':').value_or(""));
}
