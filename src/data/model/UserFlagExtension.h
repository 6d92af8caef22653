#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/values/OrderedMap.h"

namespace ServerDatas {
struct UserFlag;
}

// Small texts that the game server keeps for a player: which tutorials were seen, the dates of rewards, the present
// world. Server::userflag_update changes one for good. Live events have flags of their own, named after them.
namespace UserFlagExtension {

using Flags = OrderedMap<std::string, std::shared_ptr<ServerDatas::UserFlag>>;

// A flag of the player as a text or a number: "" or 0 when there is none, and 0 for a text that is no number.
std::string GetText(std::string_view key);
int GetInt(std::string_view key);
std::int64_t GetLong(std::string_view key);
float GetFloat(std::string_view key);

// The value of a flag that says when or for what a gift was last taken. A checksum follows, so that nobody writes one
// by hand.
std::string Receipt(const std::string& taken);

std::shared_ptr<ServerDatas::UserFlag> Get(const Flags& flags, std::string_view key);  // or null
void Set(Flags& flags, std::string_view key, std::string_view value);  // here only: no listener, no server

std::string WORLD_MAP_DATA();  // the state of the present world's map

inline constexpr const char* UPDATED_BY_ADMIN = "updated_by_admin";
inline constexpr const char* MISSION_UPDATED_BY_ADMIN = "mission_updated_by_admin";
inline constexpr const char* HOTTIME_ROULETTE_UPDATE_DATE = "HOTTIME_ROULETTE_UPDATE_DATE";
inline constexpr const char* CURRENT_APPREVIEW_COUNT = "CURRENT_APPREVIEW_COUNT";
inline constexpr const char* FIND_WENDEL_UPDATE_DATE = "FIND_WENDEL_UPDATE_DATE";
inline constexpr const char* HVN_REWARD_HISTORY = "HVN_REWARD_HISTORY";
inline constexpr const char* SPECIAL_OFFER_PURCHASED_KEY = "SPECIAL_OFFER_PURCHASED_KEY";
inline constexpr const char* TOTAL_GAME_PLAY_COUNT = "total_game_play_count";
inline constexpr const char* TODAY_INVITE_COUNT = "TODAY_INVITE_COUNT";
inline constexpr const char* FIND_WENDEL_TUTORIAL = "FIND_WENDEL_TUTORIAL";
inline constexpr const char* TODAY_FIRST_LOGIN = "TODAY_FIRST_LOGIN";
inline constexpr const char* LEVELUP_EVENT_INTRO = "LEVELUP_EVENT_INTRO";
inline constexpr const char* LEVELUP_EVENT_INTRO_VIEW = "LEVELUP_EVENT_INTRO_VIEW";
inline constexpr const char* DAILY_REWARDS_DATE = "DAILY_REWARDS_DATE";
inline constexpr const char* HIGH_LEVEL_MY_RANK = "HIGH_LEVEL_MY_RANK";
inline constexpr const char* HIGH_LEVEL_MY_POINT = "HIGH_LEVEL_MY_POINT";
inline constexpr const char* HIGH_LEVEL_MY_SEASON = "HIGH_LEVEL_MY_SEASON";
inline constexpr const char* HIGH_LEVEL_PREV_CLEARED_STAGE = "HIGH_LEVEL_PREV_CLEARED_STAGE";
inline constexpr const char* HIGH_LEVEL_SEE_OPENING_VIDEO = "HIGH_LEVEL_SEE_OPENING_VIDEO";
inline constexpr const char* HIGH_LEVEL_STAGE_CLEAR_BACKUP = "HIGH_LEVEL_STAGE_CLEAR_BACKUP";
inline constexpr const char* MSG_SPECIAL_OFFER_SEASON = "MSG_SPECIAL_OFFER_SEASON";
inline constexpr const char* MSG_SPECIAL_OFFER_INSTALL_DATE = "MSG_SPECIAL_OFFER_INSTALL_DATE";
inline constexpr const char* UPDATE_REWARDS_VERSION = "UPDATE_REWARDS_VERSION";
inline constexpr const char* SNS_SHARING_DATA = "SNS_SHARING_DATA";
inline constexpr const char* SNS_SHARING_REWARD_DATE = "SNS_SHARING_REWARD_DATE";
inline constexpr const char* USER_AGE = "USER_AGE";
inline constexpr const char* USER_AGE_CONFIRM_DATE = "USER_AGE_CONFIRM_DATE";
inline constexpr const char* RETENTION_NRU_D1 = "RETENTION_D1";
inline constexpr const char* RETENTION_NRU_D7 = "RETENTION_D7";
inline constexpr const char* CURRENT_SEASON = "CURRENT_SEASON";
inline constexpr const char* SEASON2_TUTORIAL = "SEASON2_TUTORIAL";
inline constexpr const char* S2_INTRO_VIEW = "SEASON2_INTRO_VIEW";
inline constexpr const char* ROYALE_INTRO = "ROYALE_INTRO";
inline constexpr const char* ROYALE_INTRO_VIEW = "ROYALE_INTRO_VIEW";
inline constexpr const char* ROYALE_SOCIAL_COUNT = "ROYALE_SOCIAL_COUNT";
inline constexpr const char* TUBE_DATA_SET = "TUBE_PREV_DATA";
inline constexpr const char* COFFEE_ATTEND_DATE = "COFFEE_ATTEND_DATE";
inline constexpr const char* COFFEE_TUTO_MINIGAME = "COFFEE_TUTO_MINIGAME";
inline constexpr const char* FERROW_TUTORIAL = "FERROW_TUTORIAL";
inline constexpr const char* QUILLON_TUTORIAL = "QUILLON_TUTORIAL";
inline constexpr const char* PIZZA_DRON_TUTORIAL = "PIZZA_DRON_TUTORIAL";
inline constexpr const char* PREV_WORLD_INFO = "PREV_WORLD_INFO";
inline constexpr const char* SUMMER_EVENT_PREV_GAGE = "SUMMER_EVENT_PREV_GAGE";
inline constexpr const char* SUMMER_TUTORIAL_1 = "SUMMER_TUTORIAL_1";
inline constexpr const char* HALLOWEEN_TUTORIAL_19 = "HALLOWEEN_TUTORIAL_19";
inline constexpr const char* HALLOWEEN19_EVENT_PREV_GAGE = "HALLOWEEN19_EVENT_PREV_GAGE";
inline constexpr const char* FIRST_TEAM_GIFT_FLAG = "FIRST_TEAM_GIFT_FLAG";
inline constexpr const char* TARGETED_OFFER_COUNT_LIMIT = "TARGETED_OFFER_COUNT_LIMIT";
inline constexpr const char* TEAM_POLICY_AGREE = "TEAM_POLICY_AGREE";
inline constexpr const char* TEAM_SCORE_BACKUP = "TEAM_SCORE_BACKUP";
inline constexpr const char* BURRITO_USER_INFO = "BURRITO_USER_INFO";

}  // namespace UserFlagExtension
