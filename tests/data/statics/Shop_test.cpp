/*
 * Checks what the shop offers a player and what it knows about past purchases, offers and adverts.
 * Tests load tables for the goods and use State for the player's side, then ask the static
 * functions, which bring both together. State adds to what earlier calls have set, so a test can
 * change one part and keep the rest. The clock stands at noon on 15 January 2020. The last test
 * reads the game's own tables instead and checks that they fit together.
 */
#include "core/platform/QorBuildSettings.h"
#include "data/ItemIdsData.h"
#include "data/Tables.h"
#include "data/model/records/shop/AdUserInfo.h"
#include "data/model/records/shop/CashshopInfo.h"
#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/statics/Item.h"
#include "data/statics/offers/TargetedOffer.h"
#include "data/statics/rewards/AdvertiseReward.h"
#include "data/statics/rewards/StageReward.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/values/Text.h"

namespace {

using namespace ServerStatics;

using ShopTables = Tables;

TEST_F(ShopTables, APackageHasLimitsOfCountTimeAndCountry) {
    const DateTime now = Date("2020-01-15");
    const double anHourAgo = now.AddHours(-1).UnixMilliseconds();
    struct Case {
        int count, minutes;
        const char* country;
        bool isAvailable;
    };
    // Two have been bought and the offer began an hour ago. A count of 3 leaves one, 2 leaves
    // none, and 0 or -1 set no limit. An hour is still within 60 minutes, but not within 59.
    for (const Case& c : {Case{0, 0, "", true},
                          {3, 0, "US", true},
                          {2, 0, "US", false},
                          {-1, 0, "KR,US", true},
                          {3, 0, "KR,DE", false},
                          {0, 60, "US", true},
                          {0, 59, "US", false}}) {
        // The package starts and ends at the very moment of the question, so both limits have to
        // be included.
        const ItemPackage package{.country = c.country,
                                  .available_time = c.minutes,
                                  .available_count = c.count,
                                  .started = "2020-01-15",
                                  .ended = "2020-01-15"};
        EXPECT_EQ(package.IsAvailableItem(now, anHourAgo, 2), c.isAvailable)
            << c.count << " " << c.minutes << c.country;
    }

    Table("item_package", R"([{"id": 1, "category": 6, "type": 1, "item_ids": "3:10001:1,1:0:5"},
        {"id": 2, "category": 6, "type": 1, "item_ids": "3:10001:1", "available_count": 1, "country": "US",
         "started": "2020-01-01", "ended": "2021-01-01"}])");
    EXPECT_EQ(ItemPackage::GetItemPackageByItemId(10001, 6, 1), 2);
    // The type has to match too, and -1 says that there is no such package.
    EXPECT_EQ(ItemPackage::GetItemPackageByItemId(10001, 6, 2), -1);
    EXPECT_TRUE(ItemPackage::IsAvailablePackage(2, now));
    // One purchase uses up the available_count of 1.
    State(R"({"package_status_list": [{"package_id": 2, "cnt": 1}]})");
    EXPECT_FALSE(ItemPackage::IsAvailablePackage(2, now));
}

TEST_F(ShopTables, EachSlotOffersItsLargestProductThatCanBeBought) {
    // Strings the ids together in the order of the offer, so one comparison covers both the choice
    // and the order.
    const auto offered = [] {
        std::string ids;
        for (const auto& payment : Payment::GetAvailablePayment(Payment::Category::cash))
            ids += Text::From(payment->id);
        return ids;
    };
    // The column order is the slot. In slot 3 the first row wins with 100 + 20 over 100, and the
    // fifth with its 500 has to wait for event 101. The sixth has no product in the market, so
    // slot 2 stays empty.
    Table("payment",
          R"([{"id": 1, "category": 1, "order": 3, "count": 100, "count_bonus": 20, "market_item_id": "gb_a"},
        {"id": 2, "category": 1, "order": 3, "count": 100, "market_item_id": "gb_a"},
        {"id": 3, "category": 1, "order": 1, "count": 10, "market_item_id": "gb_a"},
        {"id": 4, "category": 1, "order": 1, "count": 10, "max_pay_count": 1, "market_item_id": "gb_b"},
        {"id": 5, "category": 1, "order": 3, "count": 500, "event_id": 101, "bonus_type": 1, "max_pay_count": 1,
         "max_pay_count_updated": "2020-01-10", "market_item_id": "gb_b"},
        {"id": 6, "category": 1, "order": 2, "sub_market": "all"}])");
    State(R"({"payment_stats_total_set": {"4": {"created": "2020-01-01"}, "5": {"created": "2020-01-09"}}})");
    EXPECT_EQ(offered(), "41");
    // Several payments share a product, but each product is listed once, with the ending of the
    // stage.
    EXPECT_EQ(Text::Join(Payment::GetProductIdListByMarket("google"), " "), "gb_a.dev gb_b.dev");
    EXPECT_EQ(Payment::GetPaymentById(1)->deployMarketItemId(), "gb_a.dev");

    // The event runs on Wednesdays, which today is, and brings the fifth row into slot 3. Its
    // purchase on the 9th does not count, as the limit was renewed on the 10th.
    Table("permanent_event",
          R"([{"id": 1, "subevent_id": 101, "week_days": "3", "end_date": "2021-01-01", "checker": "true"}])");
    EXPECT_EQ(offered(), "45");
    EXPECT_TRUE(Payment::IsPaymentBonusEventPlaying(Payment::Category::cash, 101));
    // A purchase on the day of the renewal does count. It uses up the limit of one, so slot 3
    // falls back to the first row and the bonus is over.
    State(R"({"payment_stats_total_set": {"5": {"created": "2020-01-09,2020-01-10"}}})");
    EXPECT_EQ(offered(), "41");
    EXPECT_FALSE(Payment::IsPaymentBonusEventPlaying(Payment::Category::cash, 101));
}

TEST_F(ShopTables, ThePlayersPurchasesAreAddedUp) {
    // Without any purchase there is nothing to divide by, and the average is 0.
    EXPECT_EQ(Payment::GetPaymentAveragePriceSince({}), 0);
    Table("payment", R"([{"id": 1, "price": 100}, {"id": 2, "price": 700}, {"id": 3, "price": 0}])");
    State(R"({"payment_stats_total_set": {
        "1": {"payment_id": 1, "cnt": 3, "created": "2020-01-01 08:00:00,?,2020-01-13 13:00:00"},
        "2": {"payment_id": 2, "cnt": 1, "created": "2020-01-10 08:00:00"}, "9": {"payment_id": 9, "cnt": 2}, "3": {"payment_id": 3, "cnt": 1}}})");
    // 3 + 1 + 2: the payment that is no longer in the table still counts, the one with price 0
    // does not.
    EXPECT_EQ(Payment::GetTotalPaymentCount(), 6) << "without the gift";
    // 3 times 100 and once 700; the payment without a row has no price to add.
    EXPECT_EQ(Payment::GetTotalPaymentValue(), 1000);
    EXPECT_EQ(Payment::GetBestPaymentValue(), 700);
    EXPECT_EQ(Payment::GetLastPaymentPrice(), 100);
    // The moment itself is included, so the 700 count, and with them the 100 of the 13th.
    EXPECT_EQ(Payment::GetPaymentTotalPriceSince(Date("2020-01-10 08:00")), 800);
    // This goes by the dates that can be read and not by cnt: two of 100 and one of 700 make 900,
    // divided by 3.
    EXPECT_EQ(Payment::GetPaymentAveragePriceSince({}), 300);
    EXPECT_EQ(Payment::GetPaymentInDays(1), 1);
    EXPECT_EQ(Payment::GetPaymentCountSince(1, "0"), 3);
    // Of the three dates one is too early and one is unreadable.
    EXPECT_EQ(Payment::GetPaymentCountSince(1, "2020-01-02"), 1);
    EXPECT_EQ(Payment::GetLastestPaymentTimeFromValueOver(101), Date("2020-01-10 08:00"));
    EXPECT_EQ(Payment::GetLatestPaymentDate(), "2020-01-13 13:00:00");
    EXPECT_FALSE(Payment::GetLastPaymentByPaymentId(9));
}

TEST_F(ShopTables, ATargetedOfferEndsAfterItsTimeOrWithItsRow) {
    Preferences::SetInt("GLOBAL_TIME_OFFSET", 9);
    // An offer whose end cannot be worked out gets the earliest date there is, so it counts as
    // over.
    const char *given = "2020-01-01 10:00:00", *over = "0001-01-01 00:00:00";
    struct Case {
        const char *length, *rowEnd, *created, *end;
    };
    // A length may be seconds alone, minutes and seconds, or hours as well: 90 and 1:30 are the
    // same. The earlier end wins. The row's is in the player's zone, so 12:00 becomes 03:00 in
    // UTC, which is before the 72 hours are up.
    for (const Case& c : {Case{"72:00:00", "", given, "2020-01-04 10:00:00"},
                          {"90", "null", given, "2020-01-01 10:01:30"},
                          {"1:30", "", given, "2020-01-01 10:01:30"},
                          {"72:00:00", "2020-01-02 12:00:00", given, "2020-01-02 03:00:00"},
                          {"1:1:1:1", "", given, over},
                          {"90", "soon", given, over},
                          {"90", "", "once", over}}) {
        // The doubled braces are for Format, which turns them into the single ones of the JSON.
        Table("targeted_offer",
              Text::Format(R"([{{"id": 7, "event_time": "{0}", "end_date": "{1}"}}])", c.length, c.rowEnd));
        State(Text::Format(R"({{"cashshop_targeted_offer_set": {{"7": {{"offer_id": 7, "created": "{0}"}}}}}})",
                           c.created));
        EXPECT_EQ(model.cashshop_targeted_offer_set.Get("7")->EndDate.ToText(), c.end) << c.length << " " << c.rowEnd;
    }
}

TEST_F(ShopTables, ATargetedOfferCanBeLimitedToSomeClients) {
    // A limit that cannot be read, or that says nothing about the version, lets everybody pass.
    // Version 0.0.1 passes by itself and fails with a chk of -1, and the markets have to include
    // the player's.
    for (const auto& [limit, passes] : {std::pair("", true),
                                        {"{", true},
                                        {R"({"offer_count": 2})", true},
                                        {R"({"version": {"ver": "0.0.1"}})", true},
                                        {R"({"version": {"ver": "0.0.1", "chk": -1}})", false},
                                        {R"({"version": {"ver": "0.0.1", "market": "onestore, galaxy"}})", false}})
        EXPECT_EQ(TargetedOffer{.limit = limit}.GetLimitVersion(), passes) << limit;
}

TEST_F(ShopTables, AnAdvertsRowGoesBySpendingAndStaysForTheDay) {
    using ServerDatas::AdUserInfo;
    // Records two views of a row, the last at the given time. The purchases set before stay in
    // place.
    const auto watch = [&](int id, std::string_view time) {
        State(Text::Format(R"({{"ad_user_info_set": {{"{0}": {{"id": {0}, "count": 2, "date": {1}}}}}}})", id,
                           Date(time).UnixMilliseconds()));
    };
    Table("advertise_reward", R"([{"id": 1, "type": 1, "form": 1, "minimum_payment": 0, "cool_time": 5},
        {"id": 2, "type": 1, "form": 1, "minimum_payment": 500}, {"id": 3, "type": 4, "form": 3}, {"id": 4, "type": 5, "form": 3}])");
    Table("payment", R"([{"id": 1, "price": 500}])");
    State(R"({"payment_stats_total_set": {"1": {"payment_id": 1, "created": "2019-12-01,2020-01-01"}}})");
    watch(1, "2020-01-14 23:59");
    // The advert was last watched yesterday, so the row is chosen anew, and 500 spent are just
    // enough for the second. Yesterday's two views no longer count.
    EXPECT_EQ(AdUserInfo::GetAdsByPlacement(1)->id, 2);
    EXPECT_EQ(model.ad_user_info_set.Get("1")->GetTodayAdsViewCount(), 0);

    watch(1, "2020-01-15 11:58");
    // A row watched today is kept, although the spending would lead to the second.
    EXPECT_EQ(AdUserInfo::GetAdsByPlacement(1)->id, 1);
    EXPECT_EQ(AdUserInfo::GetHistoryByPlacement(1)->GetTodayAdsViewCount(), 2);
    // Two of the five minutes have passed, which leaves 180 seconds.
    EXPECT_EQ(statics.advertise_reward.Get(1)->GetRemainedCoolTime(), 180);

    watch(99, "2020-01-15 12:00");  // of a row that is gone
    EXPECT_EQ(statics.advertise_reward.Get(4)->GetRemainedCoolTime(), -1);
    watch(3, "2020-01-15 11:59:56");
    // Rows 3 and 4 have their form in common, so watching one makes the other wait: 4 of 10
    // seconds have passed.
    EXPECT_EQ(statics.advertise_reward.Get(4)->GetRemainedCoolTime(), 6);
}

TEST_F(ShopTables, FreeCashComesOnceADay) {
    // The whole date is compared: midnight today is too recent, while the same day a year ago is
    // not.
    for (const auto& [taken, isDue] : {std::pair("", true), {"2020-01-15 00:00", false}, {"2019-01-15 13:00", true}}) {
        State(Text::Format(R"({{"cashshop_info": {{"free_cash_received_date": "{0}"}}}})", taken));
        EXPECT_EQ(model.cashshop_info->CanTakeFreeCash(), isDue) << taken;
    }
}

TEST_F(ShopTables, TheGamesOwnPackagesAndRewardsHoldItemsThatHaveNames) {
    statics.GetLocalSavedVersions();
    const Json texts = Json::Parse(Resources::Text("Statics/en"));
    // Goods that are no items have no row to look up, so for them only the count is checked.
    const auto check = [&](const std::string& itemIds) {
        for (const ItemIdsData& goods : ItemIdsData::ParseItemIDs(itemIds)) {
            EXPECT_GT(goods.item_count, 0) << itemIds;
            EXPECT_TRUE(goods.item_type != ItemIdsData::ITEM || statics.item.Has(goods.item_subId)) << itemIds;
        }
    };
    for (const auto& [id, item] : statics.item) EXPECT_TRUE(texts.Has(item->name) && texts.Has(item->desc)) << id;
    for (const auto& [stage, reward] : statics.stage_reward) check(reward->item_ids);
    for (const auto& [id, package] : statics.item_package) check(package->item_ids);
    // Each of these items needs a package that holds it, as the lookup would otherwise give -1.
    for (int moves = 10001; moves <= 10005; ++moves)
        EXPECT_GT(ItemPackage::GetItemPackageByItemId(moves, ItemPackage::POPUP_KEEP_PLAYING, ItemPackage::NORMAL), 0);
}

}  // namespace
