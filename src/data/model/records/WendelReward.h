#pragma once

#include <string>

class Fields;
class Json;

namespace ServerDatas {

// Something that lies hidden in the game of finding Wendel.
struct WendelReward {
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
