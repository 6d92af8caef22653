#pragma once

#include "server/calls/Call.h"

// Which player a platform's account belongs to, and the publishing platform's characters, friends and item box.
struct PlatformCalls : CallFamily {
    static constexpr Call<MaybeText, MaybeText, MaybeText, MaybeText> vxp_platform{
        Method::VXP_PLATFORM, {PLATFORM, PLATFORM_ID, COUNTRY, SERVER_PID}};
    static constexpr Call<MaybeText, TextList> vxp_server_pid{Method::VXP_SERVER_PID, {PLATFORM, PLATFORM_IDS}};
    static constexpr Call<MaybeText, MaybeText> vxp_platform_list{Method::VXP_PLATFORM_LIST,
                                                                  {SERVER_PID, DEL_PLATFORM}};
    static constexpr Call<MaybeText, MaybeText, MaybeText> vxp_platform_change{Method::VXP_PLATFORM_CHANGE,
                                                                               {PLATFORM, PLATFORM_ID, SERVER_PID}};
    static constexpr Call<MaybeText> vxp_set_member{Method::VXP_SET_MEMBER, {USER_ID, MEMBER_NO}};
    static constexpr Call<> vxp_gdpr{Method::VXP_GDPR, {USER_ID}};
    static constexpr Call<MaybeText, MaybeText, MaybeText, MaybeText> vxp_installreferrer{
        Method::VXP_INSTALLREFERRER, {SERVER_PID, MATCH_ON, MARKET, REF_DATE}};
    static constexpr Call<JsonValue> vxp_sessiontime{Method::VXP_SESSIONTIME, {USER_ID, DATA}};
    static constexpr Call<MaybeText> vxp_country{Method::VXP_COUNTRY, {USER_ID, COUNTRY}};
    static constexpr Call<MaybeText, Number, Number> vxp_swapPlatformId{Method::VXP_SWAPPLATFORMID,
                                                                        {PLATFORM, PLATFORM_ID_1, PLATFORM_ID_2}};
    static constexpr Call<> vxp_getParloMemberInfo{Method::VXP_GETPARLOMEMBERINFO, {USER_ID}};

    static constexpr Call<Number, MaybeText> parloapi_character{Method::PARLOAPI_CHARACTER, {MEMBER_NO, GAME_ID}};
    static constexpr Call<Number, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText> parloapi_character_add{
        Method::PARLOAPI_CHARACTER_ADD, {MEMBER_NO, NICKNAME, GAME_ID, WORLD_ID, CHANNEL_ID, EXTERN_ID}};
    static constexpr Call<Number, Number, MaybeText> parloapi_character_del{Method::PARLOAPI_CHARACTER_DEL,
                                                                            {MEMBER_NO, NICKNAME_NO, GAME_ID}};
    static constexpr Call<Number, Number, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText>
        parloapi_character_update{Method::PARLOAPI_CHARACTER_UPDATE,
                                  {MEMBER_NO, NICKNAME_NO, GAME_ID, NICKNAME, WORLD_ID, CHANNEL_ID, EXTERN_ID}};
    static constexpr Call<Number, Number, Number> parloapi_friend{Method::PARLOAPI_FRIEND, {NICKNAME_NO, TYPE, PAGE}};
    static constexpr Call<Number, Number, JsonValue, JsonValue> parloapi_friend_add{
        Method::PARLOAPI_FRIEND_ADD, {NICKNAME_NO, TARGET_NICKNAME_NO, ADDITIONAL, PAYLOAD}};
    static constexpr Call<Number, Number, MaybeText> parloapi_friend_recommend{Method::PARLOAPI_FRIEND_RECOMMEND,
                                                                               {NICKNAME_NO, PAGE, SERVER_ID}};
    static constexpr Call<Number> parloapi_member_info{Method::PARLOAPI_MEMBER_INFO, {MEMBER_NO}};
    static constexpr Call<TextList, MaybeText, MaybeText, MaybeText, MaybeText> parloapi_push_send{
        Method::PARLOAPI_PUSH_SEND, {LIST_MEMBER_NO, TITLE, MSG, IMAGE_PATH, EXTRA_DATA}};
    static constexpr Call<Number> parloapi_itembox_get{Method::PARLOAPI_ITEMBOX_GET, {USER_ID, MEMBER_NO}};
    static constexpr Call<Number, Number> parloapi_itembox{Method::PARLOAPI_ITEMBOX, {START_SEQ, END_SEQ}};
    static constexpr Call<Number, Number> parloapi_itembox_update{Method::PARLOAPI_ITEMBOX_UPDATE,
                                                                  {START_SEQ, END_SEQ}};
    static constexpr Call<> parloapi_itembox_callback{Method::PARLOAPI_ITEMBOX_CALLBACK, {}};

    static constexpr Call<> parlouserattr{Method::PARLOUSERATTR, {USER_ID}};
    static constexpr Call<MaybeText> parlouserattr_tzOffset{Method::PARLOUSERATTR_TZOFFSET, {USER_ID, OFFSET}};
};
