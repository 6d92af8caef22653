#pragma once

#include <string>

#include "engine/values/DateTime.h"

class Fields;

namespace ServerDatas {

// A reward of an event that the player has taken; the game notes it in ServerModel's reward_info_set_set.
struct RewardInfo {
    std::string id;
    std::string rv_date;  // when
    std::string data;

    RewardInfo() = default;
    RewardInfo(int rewardId, DateTime received) : id(std::to_string(rewardId)), rv_date(received.ToText()) {}

    void Describe(Fields& field);
};

}  // namespace ServerDatas
