#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The quest that Quillon has set the player.
struct QuestInfo {
    std::string id, tier, reward;
    int goal = 0, point = 0;
    bool quest_reward = false;

    bool HasBonusReward() const;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
