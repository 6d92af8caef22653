#pragma once

#include <string>
#include <vector>

class Fields;
class Json;

namespace ServerDatas {

// What the player has collected for an album.
struct Album {
    int id = 0;
    std::string item_ids, rwd;

    std::vector<int> userItem;  // item_ids, when they came as an array

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
};

}  // namespace ServerDatas
