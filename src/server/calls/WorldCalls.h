#pragma once

#include "server/calls/Call.h"

// The world map: missions, characters, structures and their skins, areas, event worlds and albums.
struct WorldCalls : CallFamily {
    static constexpr Call<TextList, Number> mission{Method::MISSION, {USER_ID, IDS, SEASON_NUM}};
    static constexpr Call<MaybeText, Number> mission_reset{Method::MISSION_RESET, {USER_ID, ID, SEASON_NUM}};

    static constexpr Call<TextList, Number> character{Method::CHARACTER, {USER_ID, IDS, SEASON_NUM}};
    static constexpr Call<MaybeText, Number> character_reset{Method::CHARACTER_RESET, {USER_ID, ID, SEASON_NUM}};

    static constexpr Call<TextList, Number> structure{Method::STRUCTURE, {USER_ID, IDS, SEASON_NUM}};
    static constexpr Call<MaybeText, Number> structure_reset{Method::STRUCTURE_RESET, {USER_ID, ID, SEASON_NUM}};
    static constexpr Call<MaybeText, MaybeText> structure_changeSkin{
        Method::STRUCTURE_CHANGESKIN, {USER_ID, WORLD_STRUCTURE_ID, WORLD_STRUCTURE_SKIN_ID}};

    static constexpr Call<MaybeText> skin{Method::SKIN, {USER_ID, GROUP_ID}};
    static constexpr Call<Number> skin_reset{Method::SKIN_RESET, {USER_ID, SEASON_NUM}};

    static constexpr Call<> wepisode{Method::WEPISODE, {USER_ID}};
    static constexpr Call<Number, Number> wepisode_set{Method::WEPISODE_SET, {USER_ID, AREA, WORLD_ID}};
    static constexpr Call<Number> wepisode_del{Method::WEPISODE_DEL, {USER_ID, WORLD_ID}};

    static constexpr Call<Number, Number> eventworld{Method::EVENTWORLD, {USER_ID, EVENT_ID, RACE_ID}};
    static constexpr Call<Number, Number, Number, MaybeText> eventworld_addPoint{
        Method::EVENTWORLD_ADDPOINT, {USER_ID, EVENT_ID, RACE_ID, POINT, REASON}};
    static constexpr Call<Number, Number, Number> eventworld_reward{Method::EVENTWORLD_REWARD,
                                                                    {USER_ID, EVENT_ID, RACE_ID, REWARD_ID}};
    static constexpr Call<Number, Number> eventworld_deleteReward{Method::EVENTWORLD_DELETEREWARD,
                                                                  {USER_ID, EVENT_ID, RACE_ID}};
    static constexpr Call<MaybeText, Number> eventworld_mission{Method::EVENTWORLD_MISSION, {USER_ID, IDS, EVENT_ID}};
    static constexpr Call<MaybeText, Number> eventworld_missionSet{Method::EVENTWORLD_MISSIONSET,
                                                                   {USER_ID, ID, EVENT_ID}};
    static constexpr Call<MaybeText, Number> eventworld_missionReset{Method::EVENTWORLD_MISSIONRESET,
                                                                     {USER_ID, ID, EVENT_ID}};
    static constexpr Call<TextList, MaybeText> eventworld_character{Method::EVENTWORLD_CHARACTER,
                                                                    {USER_ID, IDS, WORLD_ID}};
    static constexpr Call<JsonValue> eventworld_characterSet{Method::EVENTWORLD_CHARACTERSET, {USER_ID, ATTR_SET}};
    static constexpr Call<MaybeText, MaybeText> eventworld_characterReset{Method::EVENTWORLD_CHARACTERRESET,
                                                                          {USER_ID, ID, WORLD_ID}};
    static constexpr Call<TextList, MaybeText> eventworld_structure{Method::EVENTWORLD_STRUCTURE,
                                                                    {USER_ID, IDS, WORLD_ID}};
    static constexpr Call<JsonValue> eventworld_structureSet{Method::EVENTWORLD_STRUCTURESET, {USER_ID, ATTR_SET}};
    static constexpr Call<MaybeText, MaybeText> eventworld_structureReset{Method::EVENTWORLD_STRUCTURERESET,
                                                                          {USER_ID, ID, WORLD_ID}};
    static constexpr Call<MaybeText> eventworld_delete{Method::EVENTWORLD_DELETE, {USER_ID, WORLD_ID}};

    static constexpr Call<> album{Method::ALBUM, {USER_ID}};
    static constexpr Call<Number, Number> album_buy{Method::ALBUM_BUY, {USER_ID, ALBUM_ID, ITEM_ID}};
    static constexpr Call<Number> album_reward{Method::ALBUM_REWARD, {USER_ID, ALBUM_ID}};
    static constexpr Call<MaybeText> album_reset{Method::ALBUM_RESET, {USER_ID, ALBUM_ID}};

protected:  // Server stands in for these
    static constexpr Call<MaybeText, JsonValue> mission_set{Method::MISSION_SET, {USER_ID, ID, ATTR_SET}};
    static constexpr Call<MaybeText, Flag> mission_clear{Method::MISSION_CLEAR, {USER_ID, IDS, CLEAR_BY_PAY}};
    static constexpr Call<MaybeText> mission_test_clear{Method::MISSION_TEST_CLEAR, {USER_ID, IDS}};
    static constexpr Call<JsonValue> character_set{Method::CHARACTER_SET, {USER_ID, ATTR_SET}};
    static constexpr Call<JsonValue> structure_set{Method::STRUCTURE_SET, {USER_ID, ATTR_SET}};
    static constexpr Call<MaybeText, Flag> skin_buySkin{Method::SKIN_BUYSKIN,
                                                        {USER_ID, WORLD_STRUCTURE_SKIN_IDS, TEST}};
    static constexpr Call<MaybeText> skin_changeSkin{Method::SKIN_CHANGESKIN, {USER_ID, WORLD_STRUCTURE_SKIN_ID}};
    static constexpr Call<MaybeText, Number, Flag> eventworld_missionClear{Method::EVENTWORLD_MISSIONCLEAR,
                                                                           {USER_ID, IDS, EVENT_ID, TEST}};
};
