#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A prize of the royale, in which teams compete.
struct RoyaleReward {
    int id = 0;
    int rank = 0;             // of the team
    std::string reward_type;  // for whom: "group", "leader" or "private"
    std::string item_ids;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
