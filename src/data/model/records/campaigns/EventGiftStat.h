#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// What the server tells of the campaigns' prizes. These are kept, and no feature reads them.

// How much of a prize is handed out, and to how many.
struct EventGiftStat {
    std::string code, campaign, budget, amount, user_cnt, created;

    void Describe(Fields& field);
};

// A coupon that the player has won.
struct EventGiftCoupon {
    std::string id, status, user_id, coupon, created, updated;

    void Describe(Fields& field);
};

// How their last draw came out.
struct UserEventRaffleResult {
    std::string code, item_ids;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
