#pragma once

#include "server/calls/Call.h"

// Batches, the offline log, the client's logs and reports, and upkeep.
struct ServiceCalls : CallFamily {
    static constexpr Call<JsonValue> batch{Method::BATCH, {USER_ID, BATCH_LIST}};

    static constexpr Call<> offline{Method::OFFLINE, {USER_ID}};
    static constexpr Call<MaybeText, Number> offline_set{Method::OFFLINE_SET, {USER_ID, TIMESTAMP, STATUS}};
    static constexpr Call<> offline_del{Method::OFFLINE_DEL, {USER_ID}};
    static constexpr Call<JsonValue> offline_setData{Method::OFFLINE_SETDATA, {USER_ID, DATA}};
    static constexpr Call<MaybeText, MaybeText, JsonValue, MaybeText, MaybeText, Flag, Number> offline_validate_log{
        Method::OFFLINE_VALIDATE_LOG, {USER_ID, LOGS, TIMESTAMP, DATA, C_DATA, HEART_TM, RETURN_ATTR, LOG_IDX}};
    static constexpr Call<MaybeText, MaybeText, JsonValue, MaybeText, MaybeText, Flag, Number> offline_hb_log{
        Method::OFFLINE_HB_LOG, {USER_ID, LOGS, TIMESTAMP, DATA, C_DATA, HEART_TM, RETURN_ATTR, LOG_IDX}};

    static constexpr Call<MaybeText, JsonValue> logs_stats{Method::LOGS_STATS, {USER_ID, MSG, VARS}};
    static constexpr Call<MaybeText, JsonValue> logs_notice{Method::LOGS_NOTICE, {USER_ID, MSG, VARS}};
    static constexpr Call<MaybeText, JsonValue> logs_action{Method::LOGS_ACTION, {USER_ID, MSG, VARS}};
    static constexpr Call<MaybeText, JsonValue> logs_error{Method::LOGS_ERROR, {MSG, USER_ID, VARS}};
    static constexpr Call<MaybeText, JsonValue> logs_warning{Method::LOGS_WARNING, {MSG, USER_ID, VARS}};
    static constexpr Call<MaybeText, MaybeText, Number, Number, Number> logs_game_start{
        Method::LOGS_GAME_START, {USER_ID, GAME_ID, GAME_GROUP_ID, VALUE1, VALUE2, VALUE3}};
    static constexpr Call<MaybeText, MaybeText, MaybeText, Number, Number, Number, Number> logs_game_finish{
        Method::LOGS_GAME_FINISH, {USER_ID, GAME_ID, GAME_GROUP_ID, REASON, PLAYTIME, VALUE1, VALUE2, VALUE3}};
    static constexpr Call<Number, MaybeText, MaybeText, MaybeText> logs_show_specialoffer{
        Method::LOGS_SHOW_SPECIALOFFER, {USER_ID, SPECIAL_OFFER_ID, TYPE, SHOW_ID, MARKET}};
    static constexpr Call<MaybeText, Number, Flag, Number, MaybeText, MaybeText> logs_advertising_log{
        Method::LOGS_ADVERTISING_LOG, {USER_ID, AD_AGENCY, TIER, IS_TIER_CHANGE, AD_TYPE, PLACE, USER_ACTION}};
    static constexpr Call<MaybeText, MaybeText, MaybeText, Flag> logs_shop_from{
        Method::LOGS_SHOP_FROM, {USER_ID, FROM, TYPE1, TYPE2, PAY_COMPLETE}};

    static constexpr Call<MaybeText, MaybeText, JsonValue> monitor_report{Method::MONITOR_REPORT,
                                                                          {USER_ID, VERSION, MESSAGE, REPORT_DATA}};
    static constexpr Call<Number> monitor_list{Method::MONITOR_LIST, {LIMIT}};
    static constexpr Call<MaybeText> monitor_del{Method::MONITOR_DEL, {IDS}};

    static constexpr Call<> etc_disable{Method::ETC_DISABLE, {USER_ID}};
    static constexpr Call<Number> etc_incStar{Method::ETC_INCSTAR, {USER_ID, CNT}};
    static constexpr Call<> etc_maintenance{Method::ETC_MAINTENANCE, {}};
    static constexpr Call<> etc_deleteFreeItemInfo{Method::ETC_DELETEFREEITEMINFO, {USER_ID}};
};
