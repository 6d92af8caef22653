#pragma once

// The names under which LocalDataManager keeps values. Features add names of their own, made from the ids of events
// and stages.
namespace ELOCAL_DATA_KEY {

// int
inline constexpr const char *TACO_RACING_SEASON = "TACO_RACING_SEASON",
                            *TACO_RACING_PREV_RANK = "TACO_RACING_PREV_RANK",
                            *TACO_RACING_PREV_TACO_CNT = "TACO_RACING_PREV_TACO_CNT",
                            *INGAME_DATA_STAGE_TRY_COUNT = "LOCAL_DATA_STAGE_TRY_COUNT",
                            *INGAME_DATA_STAGE_FAIL_COUNT = "LOCAL_DATA_STAGE_FAIL_COUNT",
                            *INGAME_DATA_STAGE_QUIT_COUNT = "LOCAL_DATA_STAGE_QUIT_COUNT",
                            *INGAME_DATA_INDUCE_POPUP_OFFERED_COUNT = "LOCAL_DATA_INDUCE_POPUP_OFFERED_COUNT",
                            *INGAME_DATA_CACHED_CLEAR_INFO_EP_ID = "LOCAL_DATA_CACHED_CLEAR_INFO_EP_ID",
                            *INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT = "LOCAL_DATA_CACHED_CLEAR_INFO_CASH_CNT",
                            *INGAME_DATA_USED_AX_ITEM_COUNT = "LOCAL_DATA_USED_AX_ITEM_COUNT",
                            *INGAME_DATA_RANKING_EVENT_CURRENT_SEASON_ID = "LOCAL_DATA_RANKING_EVENT_CURRENT_SEASON_ID",
                            *INGAME_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT =
                                "LOCAL_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT",
                            *INGAME_BLOCK_SUPPORTER_POINT = "INGAME_BLOCK_SUPPORTER_POINT",
                            *TUBE_PREV_RANK = "TUBE_PREV_RANK", *TUBE_PREV_LIKE_CNT = "TUBE_PREV_LIKE_CNT",
                            *TUBE_USED_CASH_AMOUNT = "TUBE_USED_CASH_AMOUNT",
                            *TUBE_USED_CASH_AMOUNT_RESET_COUNT = "TUBE_USED_CASH_AMOUNT_RESET_COUNT",
                            *TUBE_USER_LAST_PLAYED_RACE_ID = "TUBE_USER_LAST_PLAYED_RACE_ID",
                            *TUBE_USER_LAST_PLAYED_POINT = "TUBE_USER_LAST_PLAYED_POINT",
                            *PIZZA_DRON_PREV_WIN_CNT = "PIZZA_DRON_PREV_WIN_CNT",
                            *USER_TARGETED_OFFER_ICY_NIGHT_PACK_LAST_SEASON =
                                "USER_TARGETED_OFFER_ICY_NIGHT_PACK_LAST_SEASON",
                            *COFFEE_CAVE_INTRO = "COFFEE_CAVE_INTRO",
                            *COFFEE_CAVE_PREV_SCORE = "COFFEE_CAVE_PREV_SCORE",
                            *COFFEE_CAVE_PREV_RANK = "COFFEE_CAVE_PREV_RANK", *QUILLON_SEASON = "QUILLON_SEASON",
                            *QUILLON_PREV_QUEST_POINT = "QUILLON_PREV_QUEST_POINT",
                            *QUILLON_PREV_QUEST_ID = "QUILLON_PREV_QUEST_ID",
                            *QUILLON_PREV_NOCHANGE_COUNT = "QUILLON_PREV_NOCHANGE_COUNT",
                            *BURRITO_LAST_EVENT_RACE_ID = "BURRITO_LAST_EVENT_RACE_ID";

// std::int64_t
inline constexpr const char *INGAME_DATA_LATEST_START_TIME = "INGAME_DATA_LATEST_START_TIME",
                            *QUILLON_PREV_START_TIME = "QUILLON_PREV_START_TIME";

// std::string
inline constexpr const char *HEART_ADS_CLOSE_COUNT = "HEART_ADS_CLOSE_COUNT",
                            *INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID = "LOCAL_DATA_CACHED_CLEAR_INFO_STAGE_ID",
                            *INGAME_BLOCK_SUPPORTER_POINT_LAST_SESSION_TIME =
                                "INGAME_BLOCK_SUPPORTER_POINT_LAST_SESSION_TIME",
                            *LAST_GAME_PLAY_TIME = "LAST_GAME_PLAYED_TIME",
                            *TUBE_USED_CASH_AMOUNT_DAY = "TUBE_USED_CASH_AMOUNT_DAY",
                            *TUBE_USER_LAST_PLAYED_GAME_KEY = "TUBE_USER_LAST_PLAYED_GAME_KEY",
                            *TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN = "TUBE_USER_LAST_PLAYED_EVENT_ID",
                            *TUBE_USER_LAST_PLAYED_COLLECTED_ITEM = "TUBE_USER_LAST_PLAYED_COLLECTED_ITEM",
                            *USER_TARGETED_SEQUENCE_OFFERS = "USER_TARGETED_OFFER_SEQUENCE_OFFERS",
                            *QUILLON_INGAME_CUT_SCENE_ACTIVE = "QUILLON_INGAME_CUT_SCENE_ACTIVE";

// Others
inline constexpr const char *FIND_WENDEL_REWARD = "FIND_WENDEL_REWARD",  // list of texts
    *WAIT_FOR_NEW_STAGE1 = "WAIT_FOR_NEW_STAGE1",                        // bool
        *HIGH_LEVEL_PLAYED_STAGE = "HIGH_LEVEL_PLAYED_STAGE",            // list of texts
            *RANKING_PUSH_MSG_SEND = "RANKING_PUSH_MSG_SEND",            // + "_" + id of the event: map of texts
                *GROWTH_PACKAGE_PREV_PROGRESS = "GROWTH_PACKAGE_PREV_PROGRESS",  // + condition of the package: float
                    *TEAM_CHAT_DELAY = "TEAM_CHAT_DELAY";                        // double

// Kept in Preferences, for whoever plays on this device
inline constexpr const char *PUNCH_PREV_RANK = "PUNCH_PREV_RANK", *PUNCH_PREV_SCORE = "PUNCH_PREV_SCORE",
                            *PUNCH_PREV_SEASON = "PUNCH_PREV_SEASON", *HERO_PREV_RANK = "HERO_PREV_RANK",
                            *HERO_PREV_CLEAR_COUNT = "HERO_PREV_CLEAR_COUNT", *HERO_PREV_SEASON = "HERO_PREV_SEASON",
                            *HERO_HURDLE_INDEX = "HERO_HURDLE_INDEX", *HERO_PREV_GAUGE = "HERO_PREV_GAUGE",
                            *ROYALE_PREV_SEASON = "ROYALE_PREV_SEASON", *ROYALE_PREV_RANK = "ROYALE_PREV_RANK",
                            *ROYALE_PREV_SCORE = "ROYALE_PREV_SCORE", *ROYALE_PREV_TEAM_RANK = "ROYALE_PREV_TEAM_RANK",
                            *ROYALE_PREV_ALL_TEAM_RANK = "ROYALE_PREV_ALL_TEAM_RANK",
                            *ROYALE_PREV_ALL_TEAM_SCORE = "ROYALE_PREV_ALL_TEAM_SCORE";

// No longer used, and not free for anything else
inline constexpr const char *TUBE_USER_PLAYED_FIRST_DATE = "TUBE_USER_PLAYED_FIRST_DATE",
                            *CHRISTMAS_CLEAR_GAGE_1 = "CHRISTMAS_CLEAR_GAGE_1",
                            *CHRISTMAS_CLEAR_GAGE_2 = "CHRISTMAS_CLEAR_GAGE_2",
                            *SPRING_2019_CLEAR_GAGE_1 = "SPRING_2019_CLEAR_GAGE_1",
                            *SPRING_2019_CLEAR_GAGE_2 = "SPRING_2019_CLEAR_GAGE_2";

}  // namespace ELOCAL_DATA_KEY
