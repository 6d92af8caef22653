#pragma once

#include <memory>

#include "data/statics/events/PermanentEvent.h"
#include "world/hud/banners/UIBannerBase.h"

class Label;

// Leads from the world map to the growth package: to the sale, and once it is bought, to its cards.
class UIBannerGrowthPackage : public UIBannerBase {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override { return remainTime < 0; }
    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    void ShowTimeToPlay();

    Ref<Skeleton> spine;
    Ref<Label> TXT_RemainTime;
    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy of the sale's row; null without one
    int remainTime = -1;                               // seconds
};
