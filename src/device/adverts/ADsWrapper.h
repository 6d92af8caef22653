#pragma once

#include <functional>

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

    enum class QuorbixLogType { Exposure, Show, Click, Reward };

    static ADsWrapper& Instance() { return Single<ADsWrapper>(); }

    void Init() {}
    void CheckAds() {}
    bool IsPlaying() const { return false; }
    bool EnableSystem() const { return false; }
    bool IsAvailable(AdsType /*placement*/, bool /*skipsCoolTime*/) const { return false; }
    void TryViewAdvertiseWithAgePolicy(AdsType /*placement*/, std::function<void(bool isAllowed)> onChecked) {
        if (onChecked) onChecked(false);
    }
    void TryShowPopup(AdsType /*placement*/) {}
    void EnqueueLog_Quorbix(AdsType /*placement*/, QuorbixLogType /*type*/) {}
    float GetNextAdsCoolTime(AdsType /*placement*/) const { return -1; }  // seconds; -1 when it can't be offered
};
