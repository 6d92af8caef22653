#pragma once

#include <memory>
#include <string>

#include "engine/values/OrderedMap.h"

class Fields;
class Json;

namespace ServerDatas {

// How many of the tube mode's limited rewards the player has had.
struct TubeUserItemInfo {
    std::string date;
    int reset_cnt = 0;              // each reset allows them the limits once more
    OrderedMap<int, int> item_cnt;  // by TubeReward::limit_group

    void Describe(Fields& field);
};

// The player's own state in the tube mode.
struct TubeUserInfo {
    std::string cnt;
    bool is_tutorial_complete = false;
    bool first_item_received = false;  // the free reward after the tutorial
    std::string game_key;              // of the last run
    bool is_run_over = true;           // false from its start until the server has its result
    std::string game_started;          // seconds since 1970; "" between runs
    std::string reward;                // stays "": the server sends an object, which becomes tubeUserItemInfo
    std::string updated;

    std::shared_ptr<TubeUserItemInfo> tubeUserItemInfo;  // null when the reply had no "reward"

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
};

}  // namespace ServerDatas
