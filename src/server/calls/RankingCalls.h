#pragma once

#include "server/calls/Call.h"

// Season rankings, the team royale and the tube ranking.
struct RankingCalls : CallFamily {
    static constexpr Call<Number, Number> ranking_previous{Method::RANKING_PREVIOUS,
                                                           {USER_ID, SEASON_START, SEASON_END}};
    static constexpr Call<Number, Number, Number, Number, Number> ranking_list{
        Method::RANKING_LIST, {USER_ID, SEASON, START1, END1, START2, END2}};
    static constexpr Call<Number, MaybeText> ranking_friend_list{Method::RANKING_FRIEND_LIST,
                                                                 {USER_ID, SEASON, FRIEND_IDS}};
    static constexpr Call<Number, Number> ranking_update_point{Method::RANKING_UPDATE_POINT, {USER_ID, SEASON, POINT}};
    static constexpr Call<Number, Number, Number, Flag> ranking_stageClear{
        Method::RANKING_STAGECLEAR, {USER_ID, SEASON, STAGE, CASH, NOT_OFFER_HEART_REWARD}};
    static constexpr Call<Number> ranking_getFinalReward{Method::RANKING_GETFINALREWARD, {USER_ID, SEASON}};
    static constexpr Call<> ranking_cacheSet{Method::RANKING_CACHESET, {}};
    static constexpr Call<Number> ranking_tempCacheSet{Method::RANKING_TEMPCACHESET, {SEASON}};
    static constexpr Call<Number> ranking_delCacheSet{Method::RANKING_DELCACHESET, {SEASON}};
    static constexpr Call<Number> ranking_reset{Method::RANKING_RESET, {USER_ID, SEASON}};
    static constexpr Call<Number> ranking_testDataSet{Method::RANKING_TESTDATASET, {SEASON}};

    static constexpr Call<Number> royale_privateInfo{Method::ROYALE_PRIVATEINFO, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> royale_addPrivateCnt{Method::ROYALE_ADDPRIVATECNT, {USER_ID, RACE_ID, CNT}};
    static constexpr Call<Number> royale_completePrivateMission{Method::ROYALE_COMPLETEPRIVATEMISSION,
                                                                {USER_ID, RACE_ID}};
    static constexpr Call<Number> royale_info{Method::ROYALE_INFO, {USER_ID, RACE_ID}};
    static constexpr Call<Number, MaybeText> royale_friend_list{Method::ROYALE_FRIEND_LIST,
                                                                {USER_ID, RACE_ID, FRIEND_IDS}};
    static constexpr Call<Number, Number> royale_addCnt{Method::ROYALE_ADDCNT, {USER_ID, RACE_ID, CNT}};
    static constexpr Call<Number> royale_reward{Method::ROYALE_REWARD, {USER_ID, RACE_ID}};
    static constexpr Call<Number> royale_sendHeart{Method::ROYALE_SENDHEART, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number, Number> royale_sendPushToGroup{Method::ROYALE_SENDPUSHTOGROUP,
                                                                         {USER_ID, RACE_ID, GROUP_ID, PUSH_TYPE}};
    static constexpr Call<Number> royale_changeNickname{Method::ROYALE_CHANGENICKNAME, {USER_ID, RACE_ID}};
    static constexpr Call<Number> royale_delete{Method::ROYALE_DELETE, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number, Number> royale_insertTest{Method::ROYALE_INSERTTEST,
                                                                    {USER_ID, RACE_ID, TIER, CNT}};
    static constexpr Call<Number, Number> royale_showTest{Method::ROYALE_SHOWTEST, {RACE_ID, TIER}};

    static constexpr Call<Number> tube{Method::TUBE, {USER_ID, RACE_ID}};
    static constexpr Call<Number, MaybeText> tube_startgame{Method::TUBE_STARTGAME, {USER_ID, RACE_ID, METHOD}};
    static constexpr Call<> tube_continue{Method::TUBE_CONTINUE, {USER_ID}};
    static constexpr Call<> tube_resetlimit{Method::TUBE_RESETLIMIT, {USER_ID}};
    static constexpr Call<Number, MaybeText, Number, MaybeText> tube_endgame{Method::TUBE_ENDGAME,
                                                                             {USER_ID, RACE_ID, KEY, COUNT, ITEMS}};
    static constexpr Call<Number, Number> tube_reward{Method::TUBE_REWARD, {USER_ID, RACE_ID, RANK}};
    static constexpr Call<Number> tube_changeNickname{Method::TUBE_CHANGENICKNAME, {USER_ID, RACE_ID}};
    static constexpr Call<> tube_rearrangeTier{Method::TUBE_REARRANGETIER, {}};
    static constexpr Call<Number> tube_cleanup{Method::TUBE_CLEANUP, {RACE_ID}};
    static constexpr Call<Number> tube_delete{Method::TUBE_DELETE, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number, Number, Number> tube_testMoveUser{Method::TUBE_TESTMOVEUSER,
                                                                            {USER_ID, RACE_ID, TIER, GROUP_ID, CNT}};
    static constexpr Call<> tube_resetAdvertise{Method::TUBE_RESETADVERTISE, {USER_ID}};
    static constexpr Call<Number, Number, Number> tube_testAddUser{Method::TUBE_TESTADDUSER,
                                                                   {USER_ID, RACE_ID, TIER, CNT}};
    static constexpr Call<Number, Number, Number> tube_dryrun_rearrange{Method::TUBE_DRYRUN_REARRANGE,
                                                                        {GROUP_ID, RACE_ID, TIER}};
    static constexpr Call<Number> royale_group{Method::ROYALE_GROUP, {USER_ID, RACE_ID}};
    static constexpr Call<Number> tube_group{Method::TUBE_GROUP, {USER_ID, RACE_ID}};

protected:  // Server stands in for these
    static constexpr Call<Number> ranking{Method::RANKING, {USER_ID, SEASON}};
};
