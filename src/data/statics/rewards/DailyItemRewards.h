#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// The gift of one run of the daily, the update or the sharing event.
struct DailyItemRewards {
    int id = 0;  // the subevent_id
    std::string item_ids, title_key;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

// Sent by the server, and not used by the game.
struct InviteReward {
    int id = 0;
    std::string item_ids;
    int invite_count = 0;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
