#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// Packages that pay out day by day, and stage by stage. The game reads neither.
struct CashTree {
    std::string payment_id, first_item_pkg_id, daily_item_pkg_id;
    int day = 0, accu_day = 0;
    std::string last_recv_date, start_date, end_date;
    int is_new = 0;

    void Describe(Fields& field);
};

struct GrowthInfo {
    std::string race_id, user_id, created, updated, end_date, seqs, clear_count, reward1, reward2, reward3, reward4;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
