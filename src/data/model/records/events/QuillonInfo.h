#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// How far the player has come in one round of Quillon's quests.
struct QuillonInfo {
    std::string user_id, race_id;
    int tier = 0, gauge = 0;
    bool free_change_ticket = false;  // they may have another quest without paying
    bool finish_reward = false;
    std::string time_zone, created, updated;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
