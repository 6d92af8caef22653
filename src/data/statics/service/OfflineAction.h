/*
 * Describes the rows that tell how a player's goods may change offline, and gives names to the
 * numbers of goods and reasons. A row is found by its id, and its action_type tells the direction
 * of the change.
 */
#pragma once

#include <string>

// Declared only, as Describe takes it by reference.
class Fields;

namespace ServerStatics {

// A reason for which the game may change what the player owns before the server hears of it.
struct OfflineAction {
    // The numbers have gaps, so they don't suit as an index into an array.
    enum EGoods : int { TYPE_CASH = 1, TYPE_ITEM = 3, TYPE_HEART = 5, TYPE_STAR = 8 };
    // GET ids start at 1001 and USE ids at 2001. The two ranges don't run in parallel:
    // ID_GET_HEART_GAME is 1006 but ID_USE_HEART_GAME is 2001, so neither can be computed from the
    // other.
    enum EId : int {
        ID_GET_HEART_MSG = 1001,
        ID_GET_ITEM_MSG = 1002,
        ID_GET_CASH_MSG = 1003,
        ID_GET_ITEM_SHOP = 1004,
        ID_GET_HEART_SHOP = 1005,
        ID_GET_HEART_GAME = 1006,
        ID_GET_START_GAME = 1007,
        ID_GET_ITEM_MISSION = 1008,
        ID_GET_CASH_MISSION = 1009,
        ID_GET_HEART_MISSION = 1010,
        ID_GET_HEART_TIME = 1011,
        ID_GET_CASH_GAME = 1012,
        ID_GET_STAR_GAME = 1013,
        ID_GET_ITME_GAME = 1014,
        ID_GET_ITEM_OFFLINE_ROULETTE = 1015,
        ID_GET_ITEM_OFFLINE_FIND_WENDEL = 1016,
        ID_GET_ITEM_OFFLINE_LEVELUP_REWARD = 1017,
        ID_GET_ITEM_OFFLINE_COLLECT_REWARD = 1018,
        ID_GET_ITEM_DAILY_REWARD = 1019,
        ID_GET_ITEM_UPDATE_REWARD = 1020,
        ID_GET_SNS_SHARING_REWARD = 1021,
        ID_GET_ITEM_OFFLINE_GROWTH_REWARD = 1022,
        ID_GET_ITEM_OFFLINE_VALENTINE_REWARD = 1023,
        ID_GET_ITEM_OFFLINE_SKIN_COLLECT_REWARD = 1024,
        ID_GET_ITEM_EVENT_MISSION = 1025,
        ID_USE_HEART_GAME = 2001,
        ID_USE_ITEM_GAME = 2002,
        ID_USE_CASH_MISSION = 2003,
        ID_USE_CASH_TIME_EXTENSION = 2004,
        ID_USE_START_MISSION = 2005,
        ID_USE_CASH_SHOP = 2006,
        ID_USE_STAR_MISSION = 2007,
    };

    int id = 0;
    std::string action_type;  // "GET": the amount may only grow; "USE": only shrink
    std::string type;
    int min = 0, max = 0;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
