/*
 * Describes values that are stored on the device: each typed constant ties a C++ type to the text
 * of a key. The constants are constexpr, so they hold no player's data themselves and only say
 * what to look up. PlayerValue stands for one value of a player, while the RoundValue flags here
 * are all kept by event. The text is what identifies stored data: a constant can be renamed
 * freely, but with another text the values already on devices are no longer found.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "storage/Stored.h"

// What the device remembers of a player for the older features. Newer ones declare their values beside the code that
// uses them.
namespace ELOCAL_DATA_KEY {

// Stages
inline constexpr PlayerValue<int> INGAME_DATA_STAGE_TRY_COUNT{"LOCAL_DATA_STAGE_TRY_COUNT"};
// The text begins with LOCAL_DATA_ where the constant says INGAME_DATA_. Making the two alike
// would point at a different key, and the stored count would seem lost.
inline constexpr PlayerValue<int> INGAME_DATA_STAGE_FAIL_COUNT{"LOCAL_DATA_STAGE_FAIL_COUNT"};
inline constexpr PlayerValue<int> INGAME_DATA_STAGE_QUIT_COUNT{"LOCAL_DATA_STAGE_QUIT_COUNT"};
inline constexpr PlayerValue<int> INGAME_DATA_INDUCE_POPUP_OFFERED_COUNT{"LOCAL_DATA_INDUCE_POPUP_OFFERED_COUNT"};
// The cached clear info is spread over three keys, this text and the two numbers below. Nothing
// here keeps them in step with one another.
inline constexpr PlayerValue<std::string> INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID{
    "LOCAL_DATA_CACHED_CLEAR_INFO_STAGE_ID"};
inline constexpr PlayerValue<int> INGAME_DATA_CACHED_CLEAR_INFO_EP_ID{"LOCAL_DATA_CACHED_CLEAR_INFO_EP_ID"};
inline constexpr PlayerValue<int> INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT{"LOCAL_DATA_CACHED_CLEAR_INFO_CASH_CNT"};
inline constexpr PlayerValue<int> INGAME_DATA_USED_AX_ITEM_COUNT{"LOCAL_DATA_USED_AX_ITEM_COUNT"};
// Tells which season the win count below belongs to. A count found beside another season's id is
// out of date.
inline constexpr PlayerValue<int> INGAME_DATA_RANKING_EVENT_CURRENT_SEASON_ID{
    "LOCAL_DATA_RANKING_EVENT_CURRENT_SEASON_ID"};
inline constexpr PlayerValue<int> INGAME_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT{
    "LOCAL_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT"};  // in that season
// A 64-bit number, whereas the two times below are texts, so they can't be compared without a
// conversion.
inline constexpr PlayerValue<std::int64_t> INGAME_DATA_LATEST_START_TIME{"INGAME_DATA_LATEST_START_TIME"};
inline constexpr PlayerValue<int> INGAME_BLOCK_SUPPORTER_POINT{"INGAME_BLOCK_SUPPORTER_POINT"};
inline constexpr PlayerValue<std::string> INGAME_BLOCK_SUPPORTER_POINT_LAST_SESSION_TIME{
    "INGAME_BLOCK_SUPPORTER_POINT_LAST_SESSION_TIME"};
// The text says PLAYED where the constant says PLAY. Search stored data for the text.
inline constexpr PlayerValue<std::string> LAST_GAME_PLAY_TIME{"LAST_GAME_PLAYED_TIME"};
inline constexpr PlayerValue<bool> WAIT_FOR_NEW_STAGE1{"WAIT_FOR_NEW_STAGE1"};

// Races: the standing that the player saw last, and the race that it is of
inline constexpr RoundValue<bool> PUNCH_PREV_SEASON{"PUNCH_PREV_SEASON", EKeyOf::ONE_EVENT, EOnce::THE_DEVICES};
// Rank and score have one key for all races of this kind, while the flag above is kept by event.
// They mean something for a race only if the flag is set for that same race.
inline constexpr PlayerValue<int> PUNCH_PREV_RANK{"PUNCH_PREV_RANK", EOnce::THE_DEVICES};
inline constexpr PlayerValue<int> PUNCH_PREV_SCORE{"PUNCH_PREV_SCORE", EOnce::THE_DEVICES};
inline constexpr RoundValue<bool> HERO_PREV_SEASON{"HERO_PREV_SEASON", EKeyOf::ONE_EVENT, EOnce::THE_DEVICES};
inline constexpr PlayerValue<int> HERO_PREV_RANK{"HERO_PREV_RANK", EOnce::THE_DEVICES};
inline constexpr PlayerValue<int> HERO_PREV_CLEAR_COUNT{"HERO_PREV_CLEAR_COUNT", EOnce::THE_DEVICES};
// Punch, Hero and Royale pass EOnce::THE_DEVICES for their flag and their numbers alike; Taco
// Racing, Coffee Cave and Tube leave it out for theirs. A value added to a race has to follow the
// others of that race.
inline constexpr RoundValue<bool> TACO_RACING_PREV_SEASON{"TACO_RACING_PREV_SEASON", EKeyOf::ONE_EVENT};
inline constexpr PlayerValue<int> TACO_RACING_PREV_RANK{"TACO_RACING_PREV_RANK"};
inline constexpr PlayerValue<int> TACO_RACING_PREV_TACO_CNT{"TACO_RACING_PREV_TACO_CNT"};
inline constexpr RoundValue<bool> COFFEE_CAVE_PREV_SEASON{"COFFEE_CAVE_PREV_SEASON", EKeyOf::ONE_EVENT};
inline constexpr PlayerValue<int> COFFEE_CAVE_PREV_RANK{"COFFEE_CAVE_PREV_RANK"};
inline constexpr PlayerValue<int> COFFEE_CAVE_PREV_SCORE{"COFFEE_CAVE_PREV_SCORE"};
inline constexpr RoundValue<bool> TUBE_PREV_SEASON{"TUBE_PREV_SEASON", EKeyOf::ONE_EVENT};
inline constexpr PlayerValue<int> TUBE_PREV_RANK{"TUBE_PREV_RANK"};
inline constexpr PlayerValue<int> TUBE_PREV_LIKE_CNT{"TUBE_PREV_LIKE_CNT"};
inline constexpr RoundValue<bool> ROYALE_PREV_SEASON{"ROYALE_PREV_SEASON", EKeyOf::ONE_EVENT, EOnce::THE_DEVICES};
inline constexpr PlayerValue<int> ROYALE_PREV_RANK{"ROYALE_PREV_RANK", EOnce::THE_DEVICES};
inline constexpr PlayerValue<int> ROYALE_PREV_SCORE{"ROYALE_PREV_SCORE", EOnce::THE_DEVICES};
inline constexpr PlayerValue<int> ROYALE_PREV_TEAM_RANK{"ROYALE_PREV_TEAM_RANK", EOnce::THE_DEVICES};
// One text holds the ranks of all teams, and the next one their scores. Their format is a matter
// between the code that writes them and the code that reads them.
inline constexpr PlayerValue<std::string> ROYALE_PREV_ALL_TEAM_RANK{"ROYALE_PREV_ALL_TEAM_RANK", EOnce::THE_DEVICES};
inline constexpr PlayerValue<std::string> ROYALE_PREV_ALL_TEAM_SCORE{"ROYALE_PREV_ALL_TEAM_SCORE", EOnce::THE_DEVICES};

// Other events
inline constexpr RoundValue<bool> TACO_RACING_SEASON{"TACO_RACING_SEASON", EKeyOf::ONE_EVENT};  // it was introduced
// Separate from COFFEE_CAVE_PREV_SEASON, which goes with the standing seen last. Setting one
// doesn't set the other.
inline constexpr RoundValue<bool> COFFEE_CAVE_INTRO{"COFFEE_CAVE_INTRO", EKeyOf::ONE_EVENT};
inline constexpr RoundValue<bool> QUILLON_SEASON{"QUILLON_SEASON", EKeyOf::ONE_EVENT};
// Holds a flag, not an id as the name suggests: the event is part of the key.
inline constexpr RoundValue<bool> BURRITO_LAST_EVENT_RACE_ID{"BURRITO_LAST_EVENT_RACE_ID", EKeyOf::ONE_EVENT};
// The Hero values in this group pass EOnce::THE_DEVICES too, like the Hero standing above.
inline constexpr PlayerValue<int> HERO_HURDLE_INDEX{"HERO_HURDLE_INDEX", EOnce::THE_DEVICES};
inline constexpr PlayerValue<int> HERO_PREV_GAUGE{"HERO_PREV_GAUGE", EOnce::THE_DEVICES};
inline constexpr PlayerValue<int> PIZZA_DRON_PREV_WIN_CNT{"PIZZA_DRON_PREV_WIN_CNT"};
inline constexpr PlayerValue<int> QUILLON_PREV_QUEST_ID{"QUILLON_PREV_QUEST_ID"};
inline constexpr PlayerValue<int> QUILLON_PREV_QUEST_POINT{"QUILLON_PREV_QUEST_POINT"};
inline constexpr PlayerValue<int> QUILLON_PREV_NOCHANGE_COUNT{"QUILLON_PREV_NOCHANGE_COUNT"};
inline constexpr PlayerValue<std::int64_t> QUILLON_PREV_START_TIME{"QUILLON_PREV_START_TIME"};
// A text, although the name sounds like a flag.
inline constexpr PlayerValue<std::string> QUILLON_INGAME_CUT_SCENE_ACTIVE{"QUILLON_INGAME_CUT_SCENE_ACTIVE"};
// The whole list is one value under one key, not a key for each entry.
inline constexpr PlayerValue<std::vector<std::string>> FIND_WENDEL_REWARD{"FIND_WENDEL_REWARD"};
inline constexpr PlayerValue<std::vector<std::string>> HIGH_LEVEL_PLAYED_STAGE{"HIGH_LEVEL_PLAYED_STAGE"};
// The {0} is a place for an argument. With 7 the key becomes RANKING_PUSH_MSG_SEND_7, so each
// argument has a map of its own.
inline constexpr PlayerValue<OrderedMap<std::string, std::string>> RANKING_PUSH_MSG_SEND{"RANKING_PUSH_MSG_SEND_{0}"};

// Tube runs
inline constexpr PlayerValue<int> TUBE_USED_CASH_AMOUNT{"TUBE_USED_CASH_AMOUNT"};
inline constexpr PlayerValue<int> TUBE_USED_CASH_AMOUNT_RESET_COUNT{"TUBE_USED_CASH_AMOUNT_RESET_COUNT"};
inline constexpr PlayerValue<std::string> TUBE_USED_CASH_AMOUNT_DAY{"TUBE_USED_CASH_AMOUNT_DAY"};
inline constexpr PlayerValue<int> TUBE_USER_LAST_PLAYED_RACE_ID{"TUBE_USER_LAST_PLAYED_RACE_ID"};
inline constexpr PlayerValue<int> TUBE_USER_LAST_PLAYED_POINT{"TUBE_USER_LAST_PLAYED_POINT"};
inline constexpr PlayerValue<std::string> TUBE_USER_LAST_PLAYED_GAME_KEY{"TUBE_USER_LAST_PLAYED_GAME_KEY"};
// The constant says CAMPAIGN but the key ends in EVENT_ID.
inline constexpr PlayerValue<std::string> TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN{"TUBE_USER_LAST_PLAYED_EVENT_ID"};
inline constexpr PlayerValue<std::string> TUBE_USER_LAST_PLAYED_COLLECTED_ITEM{"TUBE_USER_LAST_PLAYED_COLLECTED_ITEM"};

// The shop, adverts and the team
inline constexpr PlayerValue<std::string> HEART_ADS_CLOSE_COUNT{"HEART_ADS_CLOSE_COUNT"};
// The words stand in another order in the key, which begins with USER_TARGETED_OFFER_ like the one
// below.
inline constexpr PlayerValue<std::string> USER_TARGETED_SEQUENCE_OFFERS{"USER_TARGETED_OFFER_SEQUENCE_OFFERS"};
inline constexpr PlayerValue<int> USER_TARGETED_OFFER_ICY_NIGHT_PACK_LAST_SEASON{
    "USER_TARGETED_OFFER_ICY_NIGHT_PACK_LAST_SEASON"};
// No underscore comes before the argument: round 3 gives GROWTH_PACKAGE_PREV_PROGRESS3.
inline constexpr PlayerValue<float> GROWTH_PACKAGE_PREV_PROGRESS{"GROWTH_PACKAGE_PREV_PROGRESS{0}"};  // by its round
inline constexpr PlayerValue<double> TEAM_CHAT_DELAY{"TEAM_CHAT_DELAY"};

// No longer used, and not free for anything else
inline constexpr const char* TUBE_USER_PLAYED_FIRST_DATE = "TUBE_USER_PLAYED_FIRST_DATE";
// Plain texts without a type, so no value can be read or stored through them. A new feature under
// such a key could meet what an old save still holds there.
inline constexpr const char* CHRISTMAS_CLEAR_GAGE_1 = "CHRISTMAS_CLEAR_GAGE_1";
inline constexpr const char* CHRISTMAS_CLEAR_GAGE_2 = "CHRISTMAS_CLEAR_GAGE_2";
inline constexpr const char* SPRING_2019_CLEAR_GAGE_1 = "SPRING_2019_CLEAR_GAGE_1";
inline constexpr const char* SPRING_2019_CLEAR_GAGE_2 = "SPRING_2019_CLEAR_GAGE_2";

}  // namespace ELOCAL_DATA_KEY
