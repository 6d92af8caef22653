#include "shop/TargetedOfferFilter.h"

#include "data/Tables.h"
#include "data/statics/offers/TargetedOffer.h"
#include "engine/values/Text.h"

namespace {

using ServerStatics::TargetedOffer;

// A player before stage 21, with two hammers. They paid 199 ten days ago, and 500 yesterday.
class OfferRules : public Tables {
protected:
    OfferRules() {
        Table("payment", R"([{"id": 1, "price": 199}, {"id": 2, "price": 500, "max_pay_count": 1}, {"id": 3}])");
        State(R"({"stage_info": {"current_stage": 21}, "cashshop_info": {},
            "item_set": {"3011": {"item_id": 3011, "count": 2}},
            "user_flag_set": {"TARGETED_OFFER_COUNT_LIMIT": {"key": "TARGETED_OFFER_COUNT_LIMIT", "value": "7,5:1,5:2,"}},
            "payment_stats_total_set": {"1": {"payment_id": 1, "cnt": 1, "created": "2020-01-05 10:00:00"},
                                        "2": {"payment_id": 2, "cnt": 1, "created": "2020-01-14 10:00:00"}}})");
        filter.Init();
    }
    static TargetedOffer Row(int category, std::string x = "", std::string y = "", std::string limit = "") {
        return {.id = 5,
                .group = 1,
                .category = category,
                .sequence_offer_group = -1,
                .payment_id_aos = 3,
                .condition_val_1 = x,
                .condition_val_2 = y,
                .limit = limit};
    }

    TargetedOfferFilter filter;
};

TEST_F(OfferRules, EachCategoryHasItsRule) {
    const std::pair<TargetedOffer, bool> cases[] = {
        {Row(1, "", "20"), true},
        {Row(1, "", "21"), false},
        {Row(2), false},
        {Row(201, "3011", "2"), true},
        {Row(201, "3011", "1"), false},
        {Row(201, "3001", "0"), true},
        {Row(301, R"({"aos": [1, 2]})"), true},
        {Row(301, R"({"aos": [1, 3]})"), false},
        {Row(301, R"({"aos": []})"), false},
        {Row(1001), true},
        {Row(1002), false},
        {Row(9999), false},
    };
    for (const auto& [row, passes] : cases)
        EXPECT_EQ(filter.Filter(row, {}), passes) << row.category << row.condition_val_1 << " " << row.condition_val_2;
}

TEST_F(OfferRules, LimitsNarrowARule) {
    const std::pair<const char*, bool> cases[] = {
        {R"({"lv": {"s1": 20}})", true},
        {R"({"lv": {"s1": 21}})", false},
        {R"({"lv": {"s1": 21, "chk": 0}})", true},
        {R"({"lv": {"s1": 22, "total": 21, "chk": -1}})", false},
        {R"({"lv": {"s1": 5, "chk": 2}})", false},
        {R"({"offer_count": 3})", true},
        {R"({"offer_count": 2})", false},
        {R"({"pay_info": [{"total": "699<=P<700", "avr": "P==349", "cnt": "P=2"}]})", true},
        {R"({"pay_info": [{"day": 7, "total": "P==500", "avr": "P==500", "cnt": "P==1"}]})", true},
        {R"({"pay_info": [{"cnt": "P>0"}, {"day": 7, "cnt": "P>=2"}]})", false},
    };
    for (const auto& [limit, passes] : cases) EXPECT_EQ(filter.Filter(Row(1001, "", "", limit), {}), passes) << limit;

    for (const int usedUpOrUnknown : {2, 4, -1}) {
        TargetedOffer row = Row(1001);
        row.payment_id_aos = usedUpOrUnknown;
        EXPECT_FALSE(filter.Filter(row, {})) << usedUpOrUnknown;
    }
    EXPECT_EQ(filter.AddOfferCount(8), "5:2,8:1,");
}

TEST(OfferInequalities, AreReadFromLeftToRight) {
    for (const char* text : {"P>=3", "2<P", "3<=P<4", " \"P == 3\" ", "P<1,000", "P>-2"})
        EXPECT_TRUE(TargetedOfferFilter::CheckInequality(text, 3)) << text;
    for (const char* text : {"P>3", "3<P<9", "1<P<3", "P>=3,", "P", "3", "", "P=<3", "P>-5"})
        EXPECT_FALSE(TargetedOfferFilter::CheckInequality(text, 3)) << text;
}

TEST_F(OfferRules, APlayerHoldsOneOfferOfEachGroupCategoryAndChain) {
    Table("targeted_offer", R"([
        {"id": 11, "group": 1, "category": 1001, "sequence_offer_group": 3, "payment_id_aos": 3},
        {"id": 12, "group": 2, "category": 1, "sequence_offer_group": 3, "payment_id_aos": 3},
        {"id": 21, "group": 1, "category": 1, "sequence_offer_group": -1, "payment_id_aos": 3},
        {"id": 22, "group": 4, "category": 1001, "sequence_offer_group": -1, "payment_id_aos": 3},
        {"id": 23, "group": 4, "category": 1, "sequence_offer_group": -1, "payment_id_aos": 3}])");
    const auto admitted = [&](int lastOfChain) {
        std::string ids;
        for (const auto& [id, row] : statics.targeted_offer)
            if (filter.Filter(*row, {{3, lastOfChain}})) ids += Text::Format("{0} ", id);
        return ids;
    };
    EXPECT_EQ(admitted(0), "11 21 22 23 ");
    EXPECT_EQ(admitted(11), "12 21 22 23 ");
    EXPECT_EQ(admitted(12), "21 22 23 ");
    State(R"({"cashshop_targeted_offer_set": {"11": {"offer_id": 11, "created": "2020-01-15 10:00:00"}}})");
    EXPECT_EQ(admitted(11), "23 ");
}

TEST_F(OfferRules, TheFirstGroupIsDrawnFromByWeight) {
    const auto row = [](int id, int group, int weight) {
        return std::make_shared<TargetedOffer>(TargetedOffer{.id = id, .group = group, .category_weight = weight});
    };
    const auto first =
        TargetedOfferFilter::FilterByGroupPriority({row(1, 1, 99), row(2, 5, 10), row(3, 5, 30)}, {7, 5, 1});
    int draws[4] = {};
    for (int draw = 0; draw < 2000; ++draw) {
        const auto drawn = TargetedOfferFilter::FilterByCategoryWeight(first, {{5, 60}});
        ++draws[drawn ? drawn->id : 0];
    }
    EXPECT_NEAR(draws[0], 1200, 70);
    EXPECT_EQ(draws[1], 0);
    EXPECT_NEAR(draws[2], 220, 50);
    EXPECT_NEAR(draws[3], 580, 70);
}

}  // namespace
