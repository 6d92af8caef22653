#pragma once

#include "engine/Single.h"

// Offers and plays advertisements.
// Not built: the advertisements
class ADsWrapper {
public:
    enum class AdsType {
        None,
        HeartLack,
        Message,
        Mission,
        EveryoneTube,
        InGameItemFerrow,
        TaroDoubleCash,
        CashShopFreeCash,
        QuillonQuestRefresh,
        EveryoneTube_BannerClick = 101,
        Taro_CardDraw
    };

    static ADsWrapper& Instance() { return Single<ADsWrapper>(); }

    void Init() {}
    void CheckAds() {}
    bool EnableSystem() const { return false; }
    float GetNextAdsCoolTime(AdsType /*placement*/) const { return -1; }  // seconds; -1 when it can't be offered
};
