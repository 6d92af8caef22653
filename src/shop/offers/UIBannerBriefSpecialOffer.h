#pragma once

#include "engine/values/DateTime.h"
#include "world/hud/banners/UIBannerBase.h"

class Label;

// Leads from the world map to the brief offer. Its figure may be the offer's own, and a balloon tells the bonus.
class UIBannerBriefSpecialOffer : public UIBannerBase {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override { return remainTime < 0; }
    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    void SetFigure();
    void Leave();  // at the column's next look

    Ref<Skeleton> spine;
    Ref<Label> TXT_RemainTime, TXT_balloon;
    Ref<GameObject> OBJ_balloon;
    DateTime _endTime;    // DateTime() without an offer
    int remainTime = -1;  // seconds
};
