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
double GetDouble(std::string_view key);

std::shared_ptr<ServerDatas::UserFlag> Get(const Flags& flags, std::string_view key);  // or none
void Set(Flags& flags, std::string_view key, std::string_view value);  // here only: no listener, no server

std::string WORLD_MAP_DATA();  // the state of the present world's map

inline constexpr const char *UPDATED_BY_ADMIN = "updated_by_admin",
                            *MISSION_UPDATED_BY_ADMIN = "mission_updated_by_admin",
                            *HOTTIME_ROULETTE_UPDATE_DATE = "HOTTIME_ROULETTE_UPDATE_DATE",
                            *CURRENT_APPREVIEW_COUNT = "CURRENT_APPREVIEW_COUNT",
                            *FIND_WENDEL_UPDATE_DATE = "FIND_WENDEL_UPDATE_DATE",
                            *HVN_REWARD_HISTORY = "HVN_REWARD_HISTORY",
                            *SPECIAL_OFFER_PURCHASED_KEY = "SPECIAL_OFFER_PURCHASED_KEY",
                            *TOTAL_GAME_PLAY_COUNT = "total_game_play_count",
                            *TODAY_INVITE_COUNT = "TODAY_INVITE_COUNT", *FIND_WENDEL_TUTORIAL = "FIND_WENDEL_TUTORIAL",
                            *TODAY_FIRST_LOGIN = "TODAY_FIRST_LOGIN", *LEVELUP_EVENT_INTRO = "LEVELUP_EVENT_INTRO",
                            *LEVELUP_EVENT_INTRO_VIEW = "LEVELUP_EVENT_INTRO_VIEW",
                            *DAILY_REWARDS_DATE = "DAILY_REWARDS_DATE", *HIGH_LEVEL_MY_RANK = "HIGH_LEVEL_MY_RANK",
                            *HIGH_LEVEL_MY_POINT = "HIGH_LEVEL_MY_POINT",
                            *HIGH_LEVEL_MY_SEASON = "HIGH_LEVEL_MY_SEASON",
                            *HIGH_LEVEL_PREV_CLEARED_STAGE = "HIGH_LEVEL_PREV_CLEARED_STAGE",
                            *HIGH_LEVEL_SEE_OPENING_VIDEO = "HIGH_LEVEL_SEE_OPENING_VIDEO",
                            *HIGH_LEVEL_STAGE_CLEAR_BACKUP = "HIGH_LEVEL_STAGE_CLEAR_BACKUP",
                            *MSG_SPECIAL_OFFER_SEASON = "MSG_SPECIAL_OFFER_SEASON",
                            *MSG_SPECIAL_OFFER_INSTALL_DATE = "MSG_SPECIAL_OFFER_INSTALL_DATE",
                            *UPDATE_REWARDS_VERSION = "UPDATE_REWARDS_VERSION", *SNS_SHARING_DATA = "SNS_SHARING_DATA",
                            *SNS_SHARING_REWARD_DATE = "SNS_SHARING_REWARD_DATE", *USER_AGE = "USER_AGE",
                            *USER_AGE_CONFIRM_DATE = "USER_AGE_CONFIRM_DATE", *RETENTION_NRU_D1 = "RETENTION_D1",
                            *RETENTION_NRU_D7 = "RETENTION_D7", *CURRENT_SEASON = "CURRENT_SEASON",
                            *SEASON2_TUTORIAL = "SEASON2_TUTORIAL", *S2_INTRO_VIEW = "SEASON2_INTRO_VIEW",
                            *ROYALE_INTRO = "ROYALE_INTRO", *ROYALE_INTRO_VIEW = "ROYALE_INTRO_VIEW",
                            *ROYALE_SOCIAL_COUNT = "ROYALE_SOCIAL_COUNT", *TUBE_DATA_SET = "TUBE_PREV_DATA",
                            *COFFEE_ATTEND_DATE = "COFFEE_ATTEND_DATE", *COFFEE_TUTO_MINIGAME = "COFFEE_TUTO_MINIGAME",
                            *FERROW_TUTORIAL = "FERROW_TUTORIAL", *QUILLON_TUTORIAL = "QUILLON_TUTORIAL",
                            *PIZZA_DRON_TUTORIAL = "PIZZA_DRON_TUTORIAL", *PREV_WORLD_INFO = "PREV_WORLD_INFO",
                            *SUMMER_EVENT_PREV_GAGE = "SUMMER_EVENT_PREV_GAGE",
                            *SUMMER_TUTORIAL_1 = "SUMMER_TUTORIAL_1", *HALLOWEEN_TUTORIAL_19 = "HALLOWEEN_TUTORIAL_19",
                            *HALLOWEEN19_EVENT_PREV_GAGE = "HALLOWEEN19_EVENT_PREV_GAGE",
                            *FIRST_TEAM_GIFT_FLAG = "FIRST_TEAM_GIFT_FLAG",
                            *TARGETED_OFFER_COUNT_LIMIT = "TARGETED_OFFER_COUNT_LIMIT",
                            *TEAM_POLICY_AGREE = "TEAM_POLICY_AGREE", *TEAM_SCORE_BACKUP = "TEAM_SCORE_BACKUP",
                            *BURRITO_USER_INFO = "BURRITO_USER_INFO";

}  // namespace UserFlagExtension
