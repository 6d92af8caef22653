#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/DateTime.h"

class Fields;

namespace ServerStatics {

// A product that the store sells for real money. The class also answers what the player has bought so far.
struct Payment {
    // The values of category.
    enum class Category {
        none,
        cash,
        gift,
        banner,
        onlyPopup,
        limited,
        starter,
        growth_pacakge,
        cash_shop_premium_package,
        item_pack = 13,
    };
    enum PaymentType : int { NORMAL = 1, GIFT, GIFT_2, FREE_EVENT };  // the last is taken without the store
    using List = std::vector<std::shared_ptr<Payment>>;

    int id = 0;
    std::string market;          // not tested
    std::string sub_market;      // where it is sold: "google,onestore"; "all" is none of them
    int standard_id = 0;         // reported for a purchase
    int event_id = 0;            // offered only while the event with this subevent_id runs; 0 for always
    int type = 0, category = 0;  // a PaymentType and a Category
    int order = 0;               // its slot in the category
    std::string name;
    int price = 0;  // what the player's spending is added up from
    int won = 0;
    float price_KR = 0;
    float price_US = 0;                     // shown with price_symbol while the store has told no price
    int count = 0, count_bonus = 0;         // of its main good
    int dc_count = 0;                       // more of it in a letter offer
    int bonus_type = 0, bonus_percent = 0;  // its badge; type 0 for none
    float original_price = 0;
    int dc_price_percent = 0, item_package_id = 0;
    int max_pay_count = 0;              // purchases by one player; 0 for no limit
    std::string max_pay_count_updated;  // the date from which they count; "0" or empty for all
    std::string price_symbol;

    bool CheckEnabled() const { return CheckSubMarket() && !Nonsense(); }
    bool CheckSubMarket() const;  // sold in the store of this build
    bool CheckSubMarket(std::string_view marketId) const;
    const char* Nonsense() const;

    // The store's id of the product. Builds for testing have their own products, with ".dev" or ".stage" at the end.
    std::string market_item_id() const;      // in this edition, without such an ending
    std::string deployMarketItemId() const;  // for buying it
    static std::string ConvertToDeployMaretItemId(std::string_view marketItemId);  // for asking its price

    static std::shared_ptr<Payment> GetPaymentById(int paymentId);
    static List GetListByShopCategory(Category shopCategory);
    static List GetListByShopCategory(std::string_view marketId, Category shopCategory);
    static List GetListByStandardId(std::string_view marketId, int standardId);
    static std::vector<std::string> GetProductIdListByMarket(std::string_view marketId);

    static List GetAvailablePayment(Category shopCategory);  // on offer now: the largest of each slot, by slots
    static bool IsPaymentBonusEventPlaying(Category shopCategory, int eventId);
    static bool CheckEvent(int subeventId);                 // it runs now
    static bool CheckPaymentCount(const Payment& payment);  // the player may buy it once more

    // The player's purchases. A product that is not in the table has the price 0.
    static int GetPaymentValue(int paymentId);  // its price
    static int GetPaymentCount(int paymentId);
    static int GetPaymentCountSince(int paymentId, std::string_view day);        // "0" or empty for all
    static std::optional<std::string> GetLastPaymentByPaymentId(int paymentId);  // its date
    static int GetPaymentTotalPriceSince(DateTime day);
    static float GetPaymentAveragePriceSince(DateTime day);
    static int GetPaymentInDays(int days);  // how many are at most so many whole days old
    static int GetTotalPaymentCount();
    static int GetTotalPaymentValue();
    static int GetBestPaymentValue();                               // the highest price
    static DateTime GetLastestPaymentTimeFromValueOver(int value);  // of one for this price or more
    static int GetLastPaymentPrice();
    static std::string GetLatestPaymentDate();

    int GetKey() const { return id; }
    void Describe(Fields& field);

private:
    static bool CountsAllPurchases(std::string_view day);
    bool IsOnOffer() const;

    std::string _market_item_id;
};

}  // namespace ServerStatics
