#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// What the last spin of the roulette has won.
struct RouletteReward {
    std::string id;  // of the row in roulette_reward
    std::string item_ids;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
