#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A prize that the player has won in an event.
struct UserEventGift {
    std::string id, user_id, gift_code, campaign, amount, created, updated;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
