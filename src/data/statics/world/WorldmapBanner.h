#pragma once

#include <string>

class Fields;

namespace ServerStatics {

enum class EWorldBannerId : int {
    NONE = 0,
    BANNER_ID_SPECIAL_OFFER = 2,
    BANNER_ID_ROULETTE = 3,
    BANNER_ID_FIND_WENDEL = 5,
    BANNER_ID_MSG_SPECIAL_OFFER = 7,
    BANNER_ID_PUNCH = 8,
    BANNER_ID_TACO_RACING = 9,
    BANNER_ID_HALLOWEEN = 10,
    BANNER_ID_BRIEF_SPECIAL_OFFER = 11,
    BANNER_ID_GROWTH_PACKAGE = 12,
    BANNER_ID_CHRISTMAS = 13,
    BANNER_ID_LAZER_ROYALE = 14,
    BANNER_ID_VALENTINE = 15,
    BANNER_ID_HERO = 16,
    BANNER_ID_SPRING = 17,
    BANNER_ID_TARO = 20,
    BANNER_ID_CASH_SHOP = 22,
    BANNER_ID_WEDDING = 23,
    BANNER_ID_COFFEECAVE = 25,
    BANNER_ID_SUMMER_19 = 26,
    BANNER_ID_SEASON_OFFER = 27,
    BANNER_ID_HALLOWEEN_19 = 28,
    BANNER_ID_COMMUNITY = 100,
};

// Where a banner stands beside the world map.
struct WorldmapBanner {
    int id = 0;     // an EWorldBannerId
    int side = 0;   // 1: on the right; else on the left
    int order = 0;  // in its column; a banner without a row counts as 999
    std::string spine_resource;

    int GetBundleResourceVersion() const { return 1; }

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
