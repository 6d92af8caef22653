#pragma once

#include "server/calls/Call.h"

// Live events in which the player races a group of others.
struct RaceCalls : CallFamily {
    static constexpr Call<Number> punch{Method::PUNCH, {USER_ID, STAGE_ID}};
    static constexpr Call<Number> punch_addScore{Method::PUNCH_ADDSCORE, {USER_ID, SCORE}};
    static constexpr Call<Number> punch_reward{Method::PUNCH_REWARD, {USER_ID, RANK}};
    static constexpr Call<> punch_changeNickname{Method::PUNCH_CHANGENICKNAME, {USER_ID}};
    static constexpr Call<Number> punch_delete{Method::PUNCH_DELETE, {USER_ID, RACE_ID}};
    static constexpr Call<Number> punch_delete_group{Method::PUNCH_DELETE_GROUP, {USER_ID, RACE_ID}};

    static constexpr Call<Number> hero{Method::HERO, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> hero_addGauge{Method::HERO_ADDGAUGE, {USER_ID, RACE_ID, GAUGE}};
    static constexpr Call<Number> hero_useGauge{Method::HERO_USEGAUGE, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> hero_clearStage{Method::HERO_CLEARSTAGE, {USER_ID, RACE_ID, STAGE_COUNT}};
    static constexpr Call<Number, Number> hero_reward{Method::HERO_REWARD, {USER_ID, RACE_ID, RANK}};
    static constexpr Call<Number> hero_changeNickname{Method::HERO_CHANGENICKNAME, {USER_ID, RACE_ID}};
    static constexpr Call<Number> hero_delete{Method::HERO_DELETE, {USER_ID, RACE_ID}};
    static constexpr Call<Number> hero_delete_group{Method::HERO_DELETE_GROUP, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number, Number, Number> hero_addTestUser{Method::HERO_ADDTESTUSER,
                                                                           {RACE_ID, GAUGE, CLEAR_STAGE, START_STAGE}};

    static constexpr Call<Number, Number> race{Method::RACE, {USER_ID, STAGE_ID, RACE_ID}};
    static constexpr Call<Number> race_addWaffleCnt{Method::RACE_ADDWAFFLECNT, {USER_ID, WAFFLE_CNT}};
    static constexpr Call<Number> race_reward{Method::RACE_REWARD, {USER_ID, RANK}};
    static constexpr Call<> race_changeNickname{Method::RACE_CHANGENICKNAME, {USER_ID}};
    static constexpr Call<Number> race_delete{Method::RACE_DELETE, {USER_ID, RACE_ID}};
    static constexpr Call<Number> race_delete_group{Method::RACE_DELETE_GROUP, {USER_ID, RACE_ID}};

    static constexpr Call<Number, Number> taco{Method::TACO, {USER_ID, STAGE_ID, RACE_ID}};
    static constexpr Call<Number> taco_addWaffleCnt{Method::TACO_ADDWAFFLECNT, {USER_ID, WAFFLE_CNT}};
    static constexpr Call<Number> taco_reward{Method::TACO_REWARD, {USER_ID, RANK}};
    static constexpr Call<> taco_changeNickname{Method::TACO_CHANGENICKNAME, {USER_ID}};
    static constexpr Call<Number> taco_delete{Method::TACO_DELETE, {USER_ID, RACE_ID}};
    static constexpr Call<Number> taco_delete_group{Method::TACO_DELETE_GROUP, {USER_ID, RACE_ID}};

    static constexpr Call<Number> coffee{Method::COFFEE, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> coffee_addBean{Method::COFFEE_ADDBEAN, {USER_ID, RACE_ID, COUNT}};
    static constexpr Call<Number, MaybeText, Flag> coffee_makeCoffee{Method::COFFEE_MAKECOFFEE,
                                                                     {USER_ID, RACE_ID, TYPE, CASH}};
    static constexpr Call<Number, MaybeText> coffee_makeCoffeeAll{Method::COFFEE_MAKECOFFEEALL,
                                                                  {USER_ID, RACE_ID, TYPE}};
    static constexpr Call<Number, Number> coffee_addScore{Method::COFFEE_ADDSCORE, {USER_ID, RACE_ID, SCORE}};
    static constexpr Call<Number, Flag> coffee_wash{Method::COFFEE_WASH, {USER_ID, RACE_ID, CASH}};
    static constexpr Call<Number, Number> coffee_reward{Method::COFFEE_REWARD, {USER_ID, RACE_ID, RANK}};
    static constexpr Call<Number> coffee_changeNickname{Method::COFFEE_CHANGENICKNAME, {USER_ID, RACE_ID}};
    static constexpr Call<Number> coffee_delete{Method::COFFEE_DELETE, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> coffee_setWashTime{Method::COFFEE_SETWASHTIME, {USER_ID, RACE_ID, MIN}};
    static constexpr Call<Number, Number, Number, Number> coffee_insertTest{
        Method::COFFEE_INSERTTEST, {USER_ID, RACE_ID, START_STAGE, GROUP_ID, IS_PU}};
    static constexpr Call<> punch_group{Method::PUNCH_GROUP, {USER_ID}};
    static constexpr Call<Number> hero_group{Method::HERO_GROUP, {USER_ID, RACE_ID}};
    static constexpr Call<Number> race_group{Method::RACE_GROUP, {USER_ID, RACE_ID}};
    static constexpr Call<Number> taco_group{Method::TACO_GROUP, {USER_ID, RACE_ID}};
    static constexpr Call<Number> coffee_group{Method::COFFEE_GROUP, {USER_ID, RACE_ID}};
};
