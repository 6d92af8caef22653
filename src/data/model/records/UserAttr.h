#pragma once

#include <cstdint>
#include <string>

class Fields;
class Json;

namespace ServerDatas {

// What the player owns.
struct UserAttr {
    int coin = 0;
    int cash = 0;                    // coins, which everything costs
    int heart = 0;                   // as of heart_last_changed
    std::string heart_last_changed;  // ms since 1970
    std::string level, exp, win, lose;
    std::int64_t tie = 0;  // one above the offline log's last upload that the server has booked from this device
    std::string pay_count, pay_total, last_paid, updated;
    int star = 0;  // pay for missions in the world
    std::string tz;

    int parlo_cash_buy = 0, parlo_cash_free = 0;  // of the publishing platform; never sent

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

    int GetStarCount() const { return star; }
    static int GetHeart();  // the player's hearts now
};

}  // namespace ServerDatas
