/*
 * Names the player's flags and gives each the type in which features read and write it, while the
 * record beneath holds plain text. The functions work on the map they are handed or build a key or
 * value; the constants tie a name in the code to a key in the player's data. Such a key must stay
 * as it is once players have values under it, since under another text those would no longer be
 * found. The name of the constant may change freely.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "data/model/PlayerFlag.h"
#include "engine/values/OrderedMap.h"

namespace ServerDatas {
// Declared only, which is enough for a shared_ptr in a signature. Whoever reads the fields of a
// flag includes records/UserFlag.h.
struct UserFlag;
}

// Small values that the game server keeps for a player: which tutorials were seen, the dates of rewards, the present
// world. Features declare their own in the same way.
namespace UserFlagExtension {

using Flags = OrderedMap<std::string, std::shared_ptr<ServerDatas::UserFlag>>;

// The value of a flag that says when or for what a gift was last taken. A checksum follows, so that nobody writes one
// by hand.
std::string Receipt(const std::string& taken);

// Null tells a flag that was never set from one whose value is empty; GetText returns an empty
// text for both.
std::shared_ptr<ServerDatas::UserFlag> Get(const Flags& flags, std::string_view key);  // or null
// Also renews the flag's time when the value is the same as before.
void Set(Flags& flags, std::string_view key, std::string_view value);  // here only: no listener, no server

// A function, since the key depends on the world at the moment of the call. A key kept from before
// a change of world would lead to the other world's map.
std::string WORLD_MAP_DATA();  // the state of the present world's map

inline constexpr PlayerFlag<std::string> UPDATED_BY_ADMIN{"updated_by_admin"};
inline constexpr PlayerFlag<std::string> MISSION_UPDATED_BY_ADMIN{"mission_updated_by_admin"};
inline constexpr PlayerFlag<std::string> HOTTIME_ROULETTE_UPDATE_DATE{"HOTTIME_ROULETTE_UPDATE_DATE"};
// The time at which this one was written matters as well as the number, so setting it again to the
// same count has an effect. StoredTimes::Correct does so when that time lies ahead.
inline constexpr PlayerFlag<int> CURRENT_APPREVIEW_COUNT{"CURRENT_APPREVIEW_COUNT"};
inline constexpr PlayerFlag<std::string> FIND_WENDEL_UPDATE_DATE{"FIND_WENDEL_UPDATE_DATE"};
inline constexpr PlayerFlag<std::string> HVN_REWARD_HISTORY{"HVN_REWARD_HISTORY", ETogether::LIST};
inline constexpr PlayerFlag<std::string> SPECIAL_OFFER_PURCHASED_KEY{"SPECIAL_OFFER_PURCHASED_KEY", ETogether::LIST};
inline constexpr PlayerFlag<int> TOTAL_GAME_PLAY_COUNT{"total_game_play_count"};
inline constexpr PlayerFlag<int> TODAY_INVITE_COUNT{"TODAY_INVITE_COUNT"};
inline constexpr PlayerFlag<bool> FIND_WENDEL_TUTORIAL{"FIND_WENDEL_TUTORIAL"};
inline constexpr PlayerFlag<std::string> TODAY_FIRST_LOGIN{"TODAY_FIRST_LOGIN"};
inline constexpr PlayerFlag<std::string> LEVELUP_EVENT_INTRO{"LEVELUP_EVENT_INTRO"};
inline constexpr PlayerFlag<int> LEVELUP_EVENT_INTRO_VIEW{"LEVELUP_EVENT_INTRO_VIEW"};
// Only the beginning of a key, and therefore no PlayerFlag: each round has a flag of its own,
// whose key is put together where it is used.
inline constexpr const char* DAILY_REWARDS_DATE = "DAILY_REWARDS_DATE";  // + the round
inline constexpr PlayerFlag<int> HIGH_LEVEL_MY_RANK{"HIGH_LEVEL_MY_RANK"};
inline constexpr PlayerFlag<int> HIGH_LEVEL_MY_POINT{"HIGH_LEVEL_MY_POINT"};
inline constexpr PlayerFlag<int> HIGH_LEVEL_MY_SEASON{"HIGH_LEVEL_MY_SEASON"};
inline constexpr PlayerFlag<int> HIGH_LEVEL_PREV_CLEARED_STAGE{"HIGH_LEVEL_PREV_CLEARED_STAGE"};
inline constexpr PlayerFlag<int> HIGH_LEVEL_SEE_OPENING_VIDEO{"HIGH_LEVEL_SEE_OPENING_VIDEO"};
inline constexpr PlayerFlag<std::string> HIGH_LEVEL_STAGE_CLEAR_BACKUP{"HIGH_LEVEL_STAGE_CLEAR_BACKUP"};
inline constexpr PlayerFlag<int> MSG_SPECIAL_OFFER_SEASON{"MSG_SPECIAL_OFFER_SEASON"};
// Text that ServerTime::Parse reads. StoredTimes::Correct sets it to the present when it lies more
// than a minute ahead.
inline constexpr PlayerFlag<std::string> MSG_SPECIAL_OFFER_INSTALL_DATE{"MSG_SPECIAL_OFFER_INSTALL_DATE"};
inline constexpr PlayerFlag<std::string> UPDATE_REWARDS_VERSION{"UPDATE_REWARDS_VERSION"};
inline constexpr PlayerFlag<std::string> SNS_SHARING_DATA{"SNS_SHARING_DATA"};
inline constexpr PlayerFlag<std::string> SNS_SHARING_REWARD_DATE{"SNS_SHARING_REWARD_DATE"};
inline constexpr PlayerFlag<int> USER_AGE{"USER_AGE"};
// A number, unlike MSG_SPECIAL_OFFER_INSTALL_DATE, so it can't be handled as a date in text form.
inline constexpr PlayerFlag<int> USER_AGE_CONFIRM_DATE{"USER_AGE_CONFIRM_DATE"};
// The key differs from the constant's name here and in the next line, as it does for S2_INTRO_VIEW
// and TUBE_DATA_SET. In the player's data look for the text in quotes.
inline constexpr PlayerFlag<bool> RETENTION_NRU_D1{"RETENTION_D1"};
inline constexpr PlayerFlag<bool> RETENTION_NRU_D7{"RETENTION_D7"};
inline constexpr PlayerFlag<int> CURRENT_SEASON{"CURRENT_SEASON"};
inline constexpr PlayerFlag<bool> SEASON2_TUTORIAL{"SEASON2_TUTORIAL"};
inline constexpr PlayerFlag<bool> S2_INTRO_VIEW{"SEASON2_INTRO_VIEW"};
inline constexpr PlayerFlag<int> ROYALE_INTRO{"ROYALE_INTRO"};
inline constexpr PlayerFlag<int> ROYALE_INTRO_VIEW{"ROYALE_INTRO_VIEW"};
inline constexpr PlayerFlag<std::string> ROYALE_SOCIAL_COUNT{"ROYALE_SOCIAL_COUNT"};
inline constexpr PlayerFlag<std::string> TUBE_DATA_SET{"TUBE_PREV_DATA"};
inline constexpr PlayerFlag<std::string> COFFEE_ATTEND_DATE{"COFFEE_ATTEND_DATE"};
inline constexpr PlayerFlag<bool> COFFEE_TUTO_MINIGAME{"COFFEE_TUTO_MINIGAME"};
inline constexpr PlayerFlag<bool> FERROW_TUTORIAL{"FERROW_TUTORIAL"};
inline constexpr PlayerFlag<bool> QUILLON_TUTORIAL{"QUILLON_TUTORIAL"};
inline constexpr PlayerFlag<bool> PIZZA_DRON_TUTORIAL{"PIZZA_DRON_TUTORIAL"};
inline constexpr PlayerFlag<int> PREV_WORLD_INFO{"PREV_WORLD_INFO"};
inline constexpr PlayerFlag<bool> SUMMER_TUTORIAL_1{"SUMMER_TUTORIAL_1"};
inline constexpr PlayerFlag<bool> HALLOWEEN_TUTORIAL_19{"HALLOWEEN_TUTORIAL_19"};
inline constexpr PlayerFlag<std::string> FIRST_TEAM_GIFT_FLAG{"FIRST_TEAM_GIFT_FLAG"};
inline constexpr PlayerFlag<std::string> TARGETED_OFFER_COUNT_LIMIT{"TARGETED_OFFER_COUNT_LIMIT", ETogether::LIST};
inline constexpr PlayerFlag<std::string> TEAM_POLICY_AGREE{"TEAM_POLICY_AGREE"};
inline constexpr PlayerFlag<std::string> TEAM_SCORE_BACKUP{"TEAM_SCORE_BACKUP"};
inline constexpr PlayerFlag<std::string> BURRITO_USER_INFO{"BURRITO_USER_INFO"};

}  // namespace UserFlagExtension
