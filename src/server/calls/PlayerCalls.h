#pragma once

#include "server/calls/Call.h"

// The player's attributes, flags and items, and how far they have come in the stages.
struct PlayerCalls : CallFamily {
    static constexpr Call<> userAttr{Method::USERATTR, {USER_ID}};
    static constexpr Call<Number, Number> userAttr_level_set{Method::USERATTR_LEVEL_SET, {USER_ID, LEVEL, EXP}};
    static constexpr Call<Number, Number> userAttr_level_inc{Method::USERATTR_LEVEL_INC, {USER_ID, LEVEL, EXP}};
    static constexpr Call<Number, Number, Number> userAttr_record_set{Method::USERATTR_RECORD_SET,
                                                                      {USER_ID, WIN, LOSE, TIE}};
    static constexpr Call<Number, Number, Number> userAttr_record_inc{Method::USERATTR_RECORD_INC,
                                                                      {USER_ID, WIN, LOSE, TIE}};

    static constexpr Call<> userData{Method::USERDATA, {USER_ID}};
    static constexpr Call<Number> userData_set_invite_count{Method::USERDATA_SET_INVITE_COUNT, {USER_ID, INVITE_COUNT}};
    static constexpr Call<> userData_set_session{Method::USERDATA_SET_SESSION, {USER_ID}};

    static constexpr Call<> todo{Method::TODO, {USER_ID}};

    static constexpr Call<> userflag{Method::USERFLAG, {USER_ID}};
    static constexpr Call<MaybeText> userflag_get{Method::USERFLAG_GET, {USER_ID, KEY}};
    static constexpr Call<TextList> userflag_del{Method::USERFLAG_DEL, {USER_ID, KEY_LIST}};
    static constexpr Call<> userflag_truncate{Method::USERFLAG_TRUNCATE, {USER_ID}};

    static constexpr Call<> item{Method::ITEM, {USER_ID}};
    static constexpr Call<MaybeText, Number, Number> item_addByEvent{Method::ITEM_ADDBYEVENT,
                                                                     {USER_ID, ITEM_ID, PERMANENT_EVENT_ID, TIME_ZONE}};
    static constexpr Call<MaybeText, JsonValue> item_attr{Method::ITEM_ATTR, {USER_ID, ITEM_ID, ITEM_ATTR}};
    static constexpr Call<> item_truncate{Method::ITEM_TRUNCATE, {USER_ID}};

    static constexpr Call<> stage_info{Method::STAGE_INFO, {USER_ID}};
    static constexpr Call<Number, Flag> stage_episode_set{Method::STAGE_EPISODE_SET, {USER_ID, EPISODE, FORCE}};
    static constexpr Call<Number> stage{Method::STAGE, {USER_ID, STAGE}};
    static constexpr Call<Number, Number> stage_all{Method::STAGE_ALL, {USER_ID, STAGE_MIN, STAGE_MAX}};
    static constexpr Call<Number, JsonValue> stage_fail{Method::STAGE_FAIL, {USER_ID, STAGE_ID, ATTR_SET}};
    static constexpr Call<> stage_friend_stage{Method::STAGE_FRIEND_STAGE, {USER_ID}};
    static constexpr Call<Number> stage_friend_score{Method::STAGE_FRIEND_SCORE, {USER_ID, STAGE}};

    static constexpr Call<Number> episode{Method::EPISODE, {USER_ID, EPISODE}};
    static constexpr Call<Number, Number> episode_accept_help{Method::EPISODE_ACCEPT_HELP,
                                                              {USER_ID, EPISODE, FRIEND_ID}};
    static constexpr Call<Number, MaybeText> episode_unlock{Method::EPISODE_UNLOCK, {USER_ID, EPISODE, TYPE}};
    static constexpr Call<> episode_reset{Method::EPISODE_RESET, {USER_ID}};

    static constexpr Call<> animalFriend_slots{Method::ANIMALFRIEND_SLOTS, {USER_ID}};
    static constexpr Call<Number, Number> animalFriend_slot_equip{Method::ANIMALFRIEND_SLOT_EQUIP,
                                                                  {USER_ID, SLOT_NUM, ANIMAL_FRIENDS_ID}};
    static constexpr Call<Number> animalFriend_slot_empty{Method::ANIMALFRIEND_SLOT_EMPTY, {USER_ID, SLOT_NUM}};
    static constexpr Call<Number, Number, Flag, Flag> animalFriend_slot_extract{
        Method::ANIMALFRIEND_SLOT_EXTRACT, {USER_ID, SLOT_NUM, ANIMAL_FRIENDS_ID, IS_DESTROYED, GAME_EVENT}};
    static constexpr Call<> animalFriend_slot_reset{Method::ANIMALFRIEND_SLOT_RESET, {USER_ID}};

protected:  // Server stands in for these
    static constexpr Call<Number, Number, MaybeText> userAttr_sync{Method::USERATTR_SYNC,
                                                                   {USER_ID, COIN, HEART, HEART_TM}};
    static constexpr Call<Number, Number> userAttr_heart_sync{Method::USERATTR_HEART_SYNC,
                                                              {USER_ID, HEART_NEW, HEART_TM}};
    static constexpr Call<Number, Flag> userAttr_heart_decr{Method::USERATTR_HEART_DECR,
                                                            {USER_ID, COUNT, CHANGE_HEART_LAST}};
    static constexpr Call<MaybeText, MaybeText> userflag_update{Method::USERFLAG_UPDATE, {USER_ID, KEY, VALUE}};
    static constexpr Call<MaybeText, Number> item_add{Method::ITEM_ADD, {USER_ID, ITEM_ID, COUNT}};
    static constexpr Call<Number, JsonValue> item_use{Method::ITEM_USE, {USER_ID, STAGE, ITEMS_COUNT_SET}};
    static constexpr Call<Number> stage_reset{Method::STAGE_RESET, {USER_ID, STAGE}};
    static constexpr Call<Number, Number, Flag> stage_info_set{Method::STAGE_INFO_SET,
                                                               {USER_ID, STAGE, EPISODE, FORCE}};
    static constexpr Call<Number, JsonValue> stage_attr_set{Method::STAGE_ATTR_SET, {USER_ID, STAGE, ATTR_SET}};
    static constexpr Call<Number, MaybeText, Flag> stage_reward_clear{
        Method::STAGE_REWARD_CLEAR, {USER_ID, STAGE, DIFFICULTY, NOT_OFFER_HEART_REWARD}};
};
