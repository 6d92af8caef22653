#pragma once

#include <string>

#include "data/statics/Setting.h"

class Fields;
class Json;

inline constexpr Setting FIND_WENDEL_REWARD{"find_wendel_reward", ""};  // what finding Wendel brings

namespace ServerDatas {

// Something that lies hidden in the game of finding Wendel.
struct WendelReward {
    static constexpr const char* SOURCE = "wendel";      // in UnseenRewards
    static constexpr const char* CONSOLATION = "5:0:1";  // for whoever finds nothing

    std::string id;        // of the tile that hides it, 0 to 53
    std::string item_ids;  // "3:12:2": type, item and count

    enum class Type { None, Cash, Coin, Item, Heart };
    Type rewardType = Type::None;
    std::string itemId;
    int rewardCount = 0;

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
};

}  // namespace ServerDatas
