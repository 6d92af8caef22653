#pragma once

#include "world/hud/banners/UIBannerBase.h"

class Animator;

// The banners at the left and right edges of the world map.
class UIBanner : public SlotColumn {
public:
    void AddBanner(ServerStatics::EWorldBannerId inId);  // unless it is there
    void AddBanner(UIBannerBase& inBanner);
    void RemoveBanner(ServerStatics::EWorldBannerId inId);
    void RemoveBanner(UIBannerBase& inBanner) { Remove(inBanner); }
    void SetBanner(ServerStatics::EWorldBannerId id, bool isShown);  // adds or removes it
    void RemoveBannerAll();
    Ref<UIBannerBase> Find(ServerStatics::EWorldBannerId reservationBanner) const;  // null when it isn't there
    void ArrangeBannerList() { Arrange(); }

    // The balloons of the heart and coin counters come and go with them.
    void Show();
    void Hide(bool immideately);
    bool isShowing() const { return _isShowing; }

    void Describe(Fields& field) override;

private:
    void SlideIn();

    Ref<Animator> m_animation;
    bool _isShowing = false;
};
