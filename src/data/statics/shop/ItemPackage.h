#pragma once

#include <memory>
#include <string>

#include "engine/values/DateTime.h"

class Fields;

namespace ServerStatics {

// Items that are sold together, for cash or as the contents of a Payment.
struct ItemPackage {
    enum ECategory : int {
        NONE,
        CASH_SHOP,
        SPECIAL_OFFER,
        POPUP_INGAME_PASSIVE_ITEM,
        POPUP_INGAME_ACTIVE_ITEM,
        POPUP_HEART_SHOP,
        POPUP_KEEP_PLAYING,
        POPUP_INDUCE_EQUIP_ITEM,
        POPUP_INDUCE_BUY_ITEM,
    };
    enum EType : int { NORMAL = 1, PERIOD, EVENT };

    int id = 0;
    std::string name;  // text key
    std::string resource_name;
    int category = 0, type = 0;  // an ECategory and an EType
    int order = 0;               // its slot in the shop of a booster, 1 or 2
    std::string tag;
    std::string item_ids;  // "3:3001:3,1:0:100"
    int event_id = 0;
    int cash = 0;  // the price
    int coin = 0;
    int dc_original = 0;  // the price before the discount
    int dc_percent = 0;
    std::string country;  // "KR,US"; all countries but Korea count as "US"
    std::string desc;     // text key
    std::string condition_value;
    int available_time = 0;   // minutes; 0 for no limit
    int available_count = 0;  // purchases by one player; 0 for no limit
    std::string started, ended, google_c_ver;
    int google_chk = 0;
    std::string ios_c_ver;
    int ios_chk = 0, chk = 0;

    static std::shared_ptr<ItemPackage> GetItemPackageById(int packageId);
    static int GetItemPackageByItemId(int itemId, int ofCategory, int ofType);  // that sells this item alone, or -1

    static bool IsAvailablePackage(int packageId, DateTime now);
    bool IsAvailableItem(DateTime now, double baseTime,
                         int buyCnt) const;  // available_time counts from baseTime, ms since 1970
    const char* Nonsense() const;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
