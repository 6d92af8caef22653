#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// One of Quillon's quests.
struct QuillonQuest {
    int id = 0, server_enable = 0, daily_limit = 0, weight = 0, tier = 0;
    std::string type;       // what is counted
    std::string event_id;   // in which event, for the quests that count those
    std::string condition;  // JSON, by the type
    int goal = 0;
    int clear = 0;      // 1: only cleared stages count
    int indicator = 0;  // 1: a notice at the goal; from 2 on: at every gain too
    std::string bonus_reward, icon;
    std::string title;  // text key; "[goal]" in the text is the goal
    int min_level_s1 = 0, min_level_s2 = 0;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

// Sent by the server, and not used by the game.
struct Quillon {
    int id = 0;
    std::string type;
    int tier = 0, item_ids = 0, weight = 0;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
