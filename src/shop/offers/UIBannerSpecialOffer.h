#pragma once

#include "engine/values/DateTime.h"
#include "world/hud/banners/UIBannerBase.h"

class Label;

// Leads from the world map to the special offer, and counts the time that it has left.
class UIBannerSpecialOffer : public UIBannerBase {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override { return remainTime < 0; }
    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    void Leave();  // at the column's next look

    Ref<Skeleton> spine;
    Ref<Label> TXT_RemainTime;
    DateTime _endTime;    // DateTime() without an offer
    int remainTime = -1;  // seconds
};
