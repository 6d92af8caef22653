#pragma once

#include "server/calls/Call.h"

// Live events for one player.
struct QuestCalls : CallFamily {
    static constexpr Call<Number, MaybeText> quillon{Method::QUILLON, {USER_ID, RACE_ID, TZ_OFFSET}};
    static constexpr Call<Number, Number, MaybeText> quillon_addPoint{Method::QUILLON_ADDPOINT,
                                                                      {USER_ID, RACE_ID, POINT, TZ_OFFSET}};
    static constexpr Call<Number, MaybeText> quillon_questClear{Method::QUILLON_QUESTCLEAR,
                                                                {USER_ID, RACE_ID, TZ_OFFSET}};
    static constexpr Call<Number> quillon_reward{Method::QUILLON_REWARD, {USER_ID, RACE_ID}};
    static constexpr Call<Number, MaybeText, MaybeText, MaybeText> quillon_getQuest{
        Method::QUILLON_GETQUEST, {USER_ID, RACE_ID, METHOD, EVENT_IDS, TZ_OFFSET}};
    static constexpr Call<Number, MaybeText, MaybeText> quillon_getQuestManual{Method::QUILLON_GETQUESTMANUAL,
                                                                               {USER_ID, RACE_ID, QUEST_ID, TZ_OFFSET}};
    static constexpr Call<Number> quillon_delete{Method::QUILLON_DELETE, {USER_ID, RACE_ID}};
    static constexpr Call<Number, MaybeText> quillon_checkTimezone{Method::QUILLON_CHECKTIMEZONE, {RACE_ID, TZ_OFFSET}};

    static constexpr Call<> wendel_reset{Method::WENDEL_RESET, {USER_ID}};

    static constexpr Call<Number, MaybeText> taro{Method::TARO, {USER_ID, RACE_ID, TZ_OFFSET}};
    static constexpr Call<Number> taro_drawCard{Method::TARO_DRAWCARD, {USER_ID, RACE_ID}};
    static constexpr Call<Number> taro_getFinalReward{Method::TARO_GETFINALREWARD, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> taro_delete{Method::TARO_DELETE, {USER_ID, RACE_ID, CARD_ID}};
    static constexpr Call<Number> taro_testMoveDate{Method::TARO_TESTMOVEDATE, {USER_ID, RACE_ID}};
    static constexpr Call<Number> taro_reset_finalReward{Method::TARO_RESET_FINALREWARD, {USER_ID, RACE_ID}};
    static constexpr Call<Number> taro_reset{Method::TARO_RESET, {USER_ID, RACE_ID}};

    static constexpr Call<Number> halloween{Method::HALLOWEEN, {USER_ID, RACE_ID}};
    static constexpr Call<Number> halloween_addPumpkin{Method::HALLOWEEN_ADDPUMPKIN, {USER_ID, COUNT}};
    static constexpr Call<Number> halloween_delete{Method::HALLOWEEN_DELETE, {USER_ID, RACE_ID}};

protected:  // Server stands in for these
    static constexpr Call<> wendel_reward{Method::WENDEL_REWARD, {USER_ID}};
    static constexpr Call<MaybeText, Flag> wendel_receive_reward{Method::WENDEL_RECEIVE_REWARD,
                                                                 {USER_ID, REWARD_IDS, IS_FIND}};
};
