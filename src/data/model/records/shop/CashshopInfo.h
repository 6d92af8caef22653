#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// When the player last took the free cash of the day.
struct CashshopInfo {
    std::string user_id;
    std::string free_cash_received_date;  // UTC; empty for never
    std::string created, updated;

    static bool CanTakeFreeCash();  // not yet today; a date that can't be read is not today

    void Describe(Fields& field);
};

}  // namespace ServerDatas
