#pragma once

#include "server/calls/Call.h"

// Campaigns, and the gifts that they raffle.
struct CampaignCalls : CallFamily {
    static constexpr Call<> event_campaign{Method::EVENT_CAMPAIGN, {USER_ID}};
    static constexpr Call<TextList> event_user_event{Method::EVENT_USER_EVENT, {USER_ID, CAMPAIGN_LIST}};
    static constexpr Call<TextList> event_stat{Method::EVENT_STAT, {CAMPAIGN_LIST}};
    static constexpr Call<MaybeText, Number, MaybeText> event_update_event_progress{Method::EVENT_UPDATE_EVENT_PROGRESS,
                                                                                    {USER_ID, CAMPAIGN, STATE, DATA}};
    static constexpr Call<MaybeText> event_delete_event_progress{Method::EVENT_DELETE_EVENT_PROGRESS,
                                                                 {USER_ID, CAMPAIGN}};
    static constexpr Call<MaybeText, MaybeText, MaybeText> event_update{Method::EVENT_UPDATE,
                                                                        {USER_ID, CAMPAIGN, ITEM_ID_VARS, DATA}};
    static constexpr Call<TextList> event_del{Method::EVENT_DEL, {USER_ID, CAMPAIGN_LIST}};
    static constexpr Call<TextList> event_delstat{Method::EVENT_DELSTAT, {CAMPAIGN_LIST}};

    static constexpr Call<MaybeText> eventgift_stat{Method::EVENTGIFT_STAT, {CAMPAIGN}};
    static constexpr Call<MaybeText, Number> eventgift_msg{Method::EVENTGIFT_MSG, {USER_ID, CAMPAIGN, COUNT}};
    static constexpr Call<MaybeText, MaybeText> eventgift_raffle{Method::EVENTGIFT_RAFFLE,
                                                                 {USER_ID, MSG_ID, CLI_VERSION}};
    static constexpr Call<MaybeText> eventgift_complete{Method::EVENTGIFT_COMPLETE, {USER_ID, CAMPAIGN}};
    static constexpr Call<MaybeText, Number> eventgift_generate_coupon{Method::EVENTGIFT_GENERATE_COUPON,
                                                                       {GIFT_CODE, COUNT}};
    static constexpr Call<MaybeText, MaybeText, Number, Number> eventgift_give_coupon{
        Method::EVENTGIFT_GIVE_COUPON, {USER_ID, CAMPAIGN, COUPON, EXPIRED, COUPON_ID}};
    static constexpr Call<Number, MaybeText, MaybeText, MaybeText> eventgift_update{
        Method::EVENTGIFT_UPDATE, {USER_ID, USER_EVENT_GIFT_ID, GIFT_CODE, CAMPAIGN, DATA}};
    static constexpr Call<MaybeText> eventgift_user_gift{Method::EVENTGIFT_USER_GIFT, {USER_ID, CAMPAIGN}};
    static constexpr Call<MaybeText, MaybeText> eventgift_kakao{Method::EVENTGIFT_KAKAO, {PLAYER_ID, CAMPAIGN}};
    static constexpr Call<MaybeText, MaybeText> eventgift_addNewGift{Method::EVENTGIFT_ADDNEWGIFT,
                                                                     {USER_ID, CAMPAIGN, GIFT_CODE}};
};
