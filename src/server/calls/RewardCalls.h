#pragma once

#include "server/calls/Call.h"

// Rewards for adverts, attendance, coupons and invitations, the roulette and the lucky box.
struct RewardCalls : CallFamily {
    static constexpr Call<> advertise{Method::ADVERTISE, {USER_ID}};
    static constexpr Call<Number> advertise_reward{Method::ADVERTISE_REWARD, {USER_ID, ID}};
    static constexpr Call<> advertise_reset_All{Method::ADVERTISE_RESET_ALL, {USER_ID}};

    static constexpr Call<> attend{Method::ATTEND, {USER_ID}};
    static constexpr Call<Number, Flag> attend_checkin{Method::ATTEND_CHECKIN, {USER_ID, ATTEND_TYPE, TO_MESSAGE}};

    static constexpr Call<MaybeText> coupon_use{Method::COUPON_USE, {USER_ID, COUPON_CODE}};

    static constexpr Call<Number> reward_tutorial{Method::REWARD_TUTORIAL, {USER_ID, TUTORIAL_ID}};
    static constexpr Call<> reward_tutorial_status{Method::REWARD_TUTORIAL_STATUS, {USER_ID}};
    static constexpr Call<Number> reward_sleepuser{Method::REWARD_SLEEPUSER, {REWARD_USER_ID, USER_ID}};
    static constexpr Call<> reward_facebookLogin{Method::REWARD_FACEBOOKLOGIN, {USER_ID}};
    static constexpr Call<Number> reward_stageClearAllReward{Method::REWARD_STAGECLEARALLREWARD, {USER_ID, STAGE_ID}};
    static constexpr Call<MaybeText> reward_wakeup{Method::REWARD_WAKEUP, {USER_ID, FRIEND_PLATFORM_ID}};
    static constexpr Call<MaybeText> reward_invite{Method::REWARD_INVITE, {USER_ID, FRIEND_PLATFORM_ID}};
    static constexpr Call<> reward_invite_campaign_status{Method::REWARD_INVITE_CAMPAIGN_STATUS, {USER_ID}};
    static constexpr Call<Number> reward_invite_campaign{Method::REWARD_INVITE_CAMPAIGN, {USER_ID, INVITE_REWARD_ID}};
    static constexpr Call<Number> reward_invite_campaign_reset{Method::REWARD_INVITE_CAMPAIGN_RESET, {USER_ID, INV_CV}};
    static constexpr Call<> reward_treasure_status{Method::REWARD_TREASURE_STATUS, {USER_ID}};
    static constexpr Call<Number, Flag> reward_treasure{Method::REWARD_TREASURE,
                                                        {USER_ID, TREASURE_SET_ID, TO_MESSAGE}};
    static constexpr Call<Number> reward_achievement{Method::REWARD_ACHIEVEMENT, {USER_ID, ACHIEVEMENT_ID}};
    static constexpr Call<MaybeText> reward_delete{Method::REWARD_DELETE, {USER_ID, KEY_STR}};
    static constexpr Call<Number, Flag> reward_advertisement{Method::REWARD_ADVERTISEMENT,
                                                             {USER_ID, ADVERTISEMENT_ID, CHECK_LEFT}};

    static constexpr Call<Number, Number, Number, Flag, Number> roulette{
        Method::ROULETTE, {USER_ID, EVENT_ID, CONDITION, STAGE, NO_INTERVAL, PAYMENT_ID}};
    static constexpr Call<Flag> roulette_interval{Method::ROULETTE_INTERVAL, {USER_ID, RESET}};

    static constexpr Call<Number> luckybox{Method::LUCKYBOX, {USER_ID, ITEM_ID}};
};
