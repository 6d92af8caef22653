#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The player's purchases of one product. ServerStatics::Payment has the questions about them.
struct PaymentStatsTotal {
    std::string payment_id, cnt;
    std::string created;  // their dates with commas between, the oldest first

    void Describe(Fields& field);
};

struct PaymentStatsDaily {
    std::string cnt, price;

    void Describe(Fields& field);
};

struct PaymentStatsMonthly {
    std::string price;

    void Describe(Fields& field);
};

struct PaymentLogWeek {
    std::string payment_id, count, total;

    void Describe(Fields& field);
};

struct HigherPriceOfRecently {
    std::string price;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
