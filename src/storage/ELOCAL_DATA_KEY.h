#pragma once

// The names under which LocalDataManager keeps values. Features add names of their own, made from the ids of events
// and stages.
namespace ELOCAL_DATA_KEY {

// int
inline constexpr const char* TACO_RACING_SEASON = "TACO_RACING_SEASON";
inline constexpr const char* TACO_RACING_PREV_RANK = "TACO_RACING_PREV_RANK";
inline constexpr const char* TACO_RACING_PREV_TACO_CNT = "TACO_RACING_PREV_TACO_CNT";
inline constexpr const char* INGAME_DATA_STAGE_TRY_COUNT = "LOCAL_DATA_STAGE_TRY_COUNT";
inline constexpr const char* INGAME_DATA_STAGE_FAIL_COUNT = "LOCAL_DATA_STAGE_FAIL_COUNT";
inline constexpr const char* INGAME_DATA_STAGE_QUIT_COUNT = "LOCAL_DATA_STAGE_QUIT_COUNT";
inline constexpr const char* INGAME_DATA_INDUCE_POPUP_OFFERED_COUNT = "LOCAL_DATA_INDUCE_POPUP_OFFERED_COUNT";
inline constexpr const char* INGAME_DATA_CACHED_CLEAR_INFO_EP_ID = "LOCAL_DATA_CACHED_CLEAR_INFO_EP_ID";
inline constexpr const char* INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT = "LOCAL_DATA_CACHED_CLEAR_INFO_CASH_CNT";
inline constexpr const char* INGAME_DATA_USED_AX_ITEM_COUNT = "LOCAL_DATA_USED_AX_ITEM_COUNT";
inline constexpr const char* INGAME_DATA_RANKING_EVENT_CURRENT_SEASON_ID = "LOCAL_DATA_RANKING_EVENT_CURRENT_SEASON_ID";
inline constexpr const char* INGAME_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT =
    "LOCAL_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT";
inline constexpr const char* INGAME_BLOCK_SUPPORTER_POINT = "INGAME_BLOCK_SUPPORTER_POINT";
inline constexpr const char* TUBE_PREV_RANK = "TUBE_PREV_RANK";
inline constexpr const char* TUBE_PREV_LIKE_CNT = "TUBE_PREV_LIKE_CNT";
inline constexpr const char* TUBE_USED_CASH_AMOUNT = "TUBE_USED_CASH_AMOUNT";
inline constexpr const char* TUBE_USED_CASH_AMOUNT_RESET_COUNT = "TUBE_USED_CASH_AMOUNT_RESET_COUNT";
inline constexpr const char* TUBE_USER_LAST_PLAYED_RACE_ID = "TUBE_USER_LAST_PLAYED_RACE_ID";
inline constexpr const char* TUBE_USER_LAST_PLAYED_POINT = "TUBE_USER_LAST_PLAYED_POINT";
inline constexpr const char* PIZZA_DRON_PREV_WIN_CNT = "PIZZA_DRON_PREV_WIN_CNT";
inline constexpr const char* USER_TARGETED_OFFER_ICY_NIGHT_PACK_LAST_SEASON =
    "USER_TARGETED_OFFER_ICY_NIGHT_PACK_LAST_SEASON";
inline constexpr const char* COFFEE_CAVE_INTRO = "COFFEE_CAVE_INTRO";
inline constexpr const char* COFFEE_CAVE_PREV_SCORE = "COFFEE_CAVE_PREV_SCORE";
inline constexpr const char* COFFEE_CAVE_PREV_RANK = "COFFEE_CAVE_PREV_RANK";
inline constexpr const char* QUILLON_SEASON = "QUILLON_SEASON";
inline constexpr const char* QUILLON_PREV_QUEST_POINT = "QUILLON_PREV_QUEST_POINT";
inline constexpr const char* QUILLON_PREV_QUEST_ID = "QUILLON_PREV_QUEST_ID";
inline constexpr const char* QUILLON_PREV_NOCHANGE_COUNT = "QUILLON_PREV_NOCHANGE_COUNT";
inline constexpr const char* BURRITO_LAST_EVENT_RACE_ID = "BURRITO_LAST_EVENT_RACE_ID";

// std::int64_t
inline constexpr const char *INGAME_DATA_LATEST_START_TIME = "INGAME_DATA_LATEST_START_TIME",
                            *QUILLON_PREV_START_TIME = "QUILLON_PREV_START_TIME";

// std::string
inline constexpr const char* HEART_ADS_CLOSE_COUNT = "HEART_ADS_CLOSE_COUNT";
inline constexpr const char* INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID = "LOCAL_DATA_CACHED_CLEAR_INFO_STAGE_ID";
inline constexpr const char* INGAME_BLOCK_SUPPORTER_POINT_LAST_SESSION_TIME =
    "INGAME_BLOCK_SUPPORTER_POINT_LAST_SESSION_TIME";
inline constexpr const char* LAST_GAME_PLAY_TIME = "LAST_GAME_PLAYED_TIME";
inline constexpr const char* TUBE_USED_CASH_AMOUNT_DAY = "TUBE_USED_CASH_AMOUNT_DAY";
inline constexpr const char* TUBE_USER_LAST_PLAYED_GAME_KEY = "TUBE_USER_LAST_PLAYED_GAME_KEY";
inline constexpr const char* TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN = "TUBE_USER_LAST_PLAYED_EVENT_ID";
inline constexpr const char* TUBE_USER_LAST_PLAYED_COLLECTED_ITEM = "TUBE_USER_LAST_PLAYED_COLLECTED_ITEM";
inline constexpr const char* USER_TARGETED_SEQUENCE_OFFERS = "USER_TARGETED_OFFER_SEQUENCE_OFFERS";
inline constexpr const char* QUILLON_INGAME_CUT_SCENE_ACTIVE = "QUILLON_INGAME_CUT_SCENE_ACTIVE";

// Others
inline constexpr const char* FIND_WENDEL_REWARD = "FIND_WENDEL_REWARD";            // list of texts
inline constexpr const char* WAIT_FOR_NEW_STAGE1 = "WAIT_FOR_NEW_STAGE1";          // bool
inline constexpr const char* HIGH_LEVEL_PLAYED_STAGE = "HIGH_LEVEL_PLAYED_STAGE";  // list of texts
inline constexpr const char* RANKING_PUSH_MSG_SEND = "RANKING_PUSH_MSG_SEND";  // + "_" + id of the event: map of texts
inline constexpr const char* GROWTH_PACKAGE_PREV_PROGRESS =
    "GROWTH_PACKAGE_PREV_PROGRESS";                                // + condition of the package: float
inline constexpr const char* TEAM_CHAT_DELAY = "TEAM_CHAT_DELAY";  // double

// Kept in Preferences, for whoever plays on this device
inline constexpr const char* PUNCH_PREV_RANK = "PUNCH_PREV_RANK";
inline constexpr const char* PUNCH_PREV_SCORE = "PUNCH_PREV_SCORE";
inline constexpr const char* PUNCH_PREV_SEASON = "PUNCH_PREV_SEASON";
inline constexpr const char* HERO_PREV_RANK = "HERO_PREV_RANK";
inline constexpr const char* HERO_PREV_CLEAR_COUNT = "HERO_PREV_CLEAR_COUNT";
inline constexpr const char* HERO_PREV_SEASON = "HERO_PREV_SEASON";
inline constexpr const char* HERO_HURDLE_INDEX = "HERO_HURDLE_INDEX";
inline constexpr const char* HERO_PREV_GAUGE = "HERO_PREV_GAUGE";
inline constexpr const char* ROYALE_PREV_SEASON = "ROYALE_PREV_SEASON";
inline constexpr const char* ROYALE_PREV_RANK = "ROYALE_PREV_RANK";
inline constexpr const char* ROYALE_PREV_SCORE = "ROYALE_PREV_SCORE";
inline constexpr const char* ROYALE_PREV_TEAM_RANK = "ROYALE_PREV_TEAM_RANK";
inline constexpr const char* ROYALE_PREV_ALL_TEAM_RANK = "ROYALE_PREV_ALL_TEAM_RANK";
inline constexpr const char* ROYALE_PREV_ALL_TEAM_SCORE = "ROYALE_PREV_ALL_TEAM_SCORE";

// No longer used, and not free for anything else
inline constexpr const char* TUBE_USER_PLAYED_FIRST_DATE = "TUBE_USER_PLAYED_FIRST_DATE";
inline constexpr const char* CHRISTMAS_CLEAR_GAGE_1 = "CHRISTMAS_CLEAR_GAGE_1";
inline constexpr const char* CHRISTMAS_CLEAR_GAGE_2 = "CHRISTMAS_CLEAR_GAGE_2";
inline constexpr const char* SPRING_2019_CLEAR_GAGE_1 = "SPRING_2019_CLEAR_GAGE_1";
inline constexpr const char* SPRING_2019_CLEAR_GAGE_2 = "SPRING_2019_CLEAR_GAGE_2";

}  // namespace ELOCAL_DATA_KEY
