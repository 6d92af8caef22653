#pragma once

#include "server/calls/Call.h"

// Friends, the message box, and push messages to other players.
struct FriendCalls : CallFamily {
    static constexpr Call<> friend_list{Method::FRIEND_LIST, {USER_ID}};
    static constexpr Call<> friend_truncate{Method::FRIEND_TRUNCATE, {USER_ID}};
    static constexpr Call<TextList> friend_list_set{Method::FRIEND_LIST_SET, {USER_ID, FRIEND_LIST}};
    static constexpr Call<TextList, TextList, MaybeText> friend_list_update{
        Method::FRIEND_LIST_UPDATE, {USER_ID, FRIEND_ADDED, FRIEND_REMOVED, RESULT_TYPE}};
    static constexpr Call<JsonValue, MaybeText> friend_attr_update{Method::FRIEND_ATTR_UPDATE,
                                                                   {USER_ID, FRIEND_SET, RESULT_TYPE}};
    static constexpr Call<TextList, Number, Flag> friend_invite{
        Method::FRIEND_INVITE, {USER_ID, FRIEND_PLATFORM_ID_LIST, EPISODE, SEND_MESSAGE}};
    static constexpr Call<MaybeText> friend_wakeup{Method::FRIEND_WAKEUP, {USER_ID, FRIEND_PLATFORM_ID}};

    static constexpr Call<> gamefriend_list{Method::GAMEFRIEND_LIST, {USER_ID}};
    static constexpr Call<TextList> gamefriend_del{Method::GAMEFRIEND_DEL, {USER_ID, FRIEND_ID}};
    static constexpr Call<JsonValue, MaybeText> gamefriend_attr_update{Method::GAMEFRIEND_ATTR_UPDATE,
                                                                       {USER_ID, GAMEFRIEND_SET, RESULT_TYPE}};
    static constexpr Call<Number> gamefriend_request{Method::GAMEFRIEND_REQUEST, {USER_ID, FRIEND_ID}};

    static constexpr Call<> message_stat{Method::MESSAGE_STAT, {USER_ID}};
    static constexpr Call<MaybeText> message_statByPlatformID{Method::MESSAGE_STATBYPLATFORMID, {PLATFORM_ID}};
    static constexpr Call<Flag, Number> message_list{Method::MESSAGE_LIST, {USER_ID, RESET_STAT, MSG_TM}};
    static constexpr Call<TextList, Number, JsonValue> message_send{Method::MESSAGE_SEND,
                                                                    {USER_ID, RECEIVER_ID, M_TYPE, DATA_SET}};
    static constexpr Call<TextList, JsonValue> message_accept{Method::MESSAGE_ACCEPT, {USER_ID, MSG_ID, DATA}};
    static constexpr Call<MaybeText> message_delete{Method::MESSAGE_DELETE, {USER_ID, MSG_ID}};
    static constexpr Call<> message_truncate{Method::MESSAGE_TRUNCATE, {USER_ID}};

    static constexpr Call<Number, Number, JsonValue, JsonValue> push_send{
        Method::PUSH_SEND, {USER_ID, RECEIVER_ID, PUSH_ID, TEXTS, APP_PARAM}};
    static constexpr Call<MaybeText, Number, JsonValue, JsonValue> push_sendMulti{
        Method::PUSH_SENDMULTI, {USER_ID, RECEIVER_IDS, PUSH_ID, TEXTS, APP_PARAM}};
};
