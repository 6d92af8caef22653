#pragma once

#include <memory>
#include <string>
#include <vector>

class Fields;

namespace ServerStatics {

// A special offer, which a row of the schedule opens for some of the players.
struct SpecialOfferHvn {
    using List = std::vector<std::shared_ptr<SpecialOfferHvn>>;

    int id = 0;
    int permanent_sub_id = 0;  // the subevent_id of that row
    int payment_id = 0;
    std::string market;  // "all" is none of them
    std::string min_version, max_version, start_at;
    int end_at = 0;  // no time: the mark that its purchase leaves in the player's flags
    std::string level_1, level_1_sub, level_2,
        level_2_sub;  // two conditions on the player, each a kind and its numbers
    int order = 0;    // of those that are open, the lowest shows
    int special_icon_type = 0;
    std::string title;  // text key
    std::string button_text;
    std::string special_img;  // on the content network; empty for the usual panel

    bool CheckEnabled() const;
    static List ToList();
    static List GetOfferBySubId(int subeventId);

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

// An entry of a special shop. No table has them.
struct SpecialShopHvn {
    int id = 0, payment_id = 0;
    std::string market, ver;
    int chk = 0;
    std::string condition_value, started, ended;
    int offer_type = 0;
    std::string item_name, level_1, level_2;
    int order = 0, limit_show_time = 0, payment_count = 0;
    std::string shop_img;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
