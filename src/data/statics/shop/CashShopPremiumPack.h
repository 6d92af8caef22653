#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// How the premium pack of the cash shop looks during one run of its event.
struct CashShopPremiumPack {
    int id = 0;                 // the subevent_id
    std::string title;          // text key
    std::string condition_val;  // its art is called so, with "_SkeletonData" and "_background"

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

// Sent by the server, and not used by the game.
struct CashItem {
    int id = 0, event_id = 0, shop_category = 0, order = 0, cash = 0, type = 0, count = 0, count_bonus = 0;
    std::string bg_image_path, image_path;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
