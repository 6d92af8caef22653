#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"

class Json;

namespace ServerStatics {
struct TargetedOffer;
}

// The rules of the table "targeted_offer": whether the player may be given a row now, and which of several they get.
// A row's category names its rule, and its column "limit" narrows it:
//
//   {"lv": {"s1": 30, "chk": -1},                        before stage 30; 0 is at it, 1 (the default) beyond it
//    "offer_count": 2,                                   until they have opened it twice
//    "pay_info": [{"day": 7, "cnt": "P>=2"},             they bought twice within a week
//                 {"total": "1000<=P<5000"}]}            and has spent so much in all; "avr" is the average price
class TargetedOfferFilter {
public:
    using Row = std::shared_ptr<ServerStatics::TargetedOffer>;
    using Rows = std::vector<Row>;

    // The categories, and what they read in condition_val_1 (X) and condition_val_2 (Y).
    static constexpr int CATEGORY_ID_N_LEVEL_CLEARED = 1;           // the next stage is beyond Y
    static constexpr int CATEGORY_ID_ALL_LEVEL_CLEARED = 2;         // once in each season of the high-level ranking
    static constexpr int CATEGORY_ID_N_LEVEL_FAILED_X_TIMES = 101;  // since the last clear
    static constexpr int CATEGORY_ID_X_ITEM_Y_COUNT = 201;          // at most Y are left of the item X
    static constexpr int CATEGORY_ID_AFTER_BUYING_X_PAYMENT = 301;  // all of X, {"aos": [301, 302]}
    static constexpr int CATEGORY_ID_CHECK_ONLY_LIMIT_DATA = 1001;

    void Init();  // reads how often each offer was opened

    // The positions name, for each chain of offers, the last one that the player was given.
    bool Filter(const ServerStatics::TargetedOffer& row, const OrderedMap<int, int>& sequencePositions) const;
    bool CheckLimit(const ServerStatics::TargetedOffer& row) const;
    static bool GetCategoryResult(const ServerStatics::TargetedOffer& row);
    Row GetNextSequenceOffer(int sequenceGroup, int offerId) const;  // the first for the id 0; null after the last

    static Rows FilterByGroupPriority(const Rows& rows, const std::vector<int>& groupOrder);
    // Draws one by its weight. A group's entry in weightControl is the weight of drawing none.
    static Row FilterByCategoryWeight(const Rows& rows, const OrderedMap<int, int>& weightControl);

    std::string AddOfferCount(int offerId);  // gives all counts as their user flag keeps them: "1:2,5:1,"

    static bool CheckInequality(std::string_view text, int value);  // "P>=3", "100<=P<200"

private:
    bool CheckSequenceOfferValid(const ServerStatics::TargetedOffer& row, const OrderedMap<int, int>& positions) const;

    OrderedMap<int, int> _offerCountByOfferId;
};
