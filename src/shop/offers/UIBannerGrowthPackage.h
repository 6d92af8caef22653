#pragma once

#include <memory>

#include "data/statics/events/PermanentEvent.h"
#include "world/hud/banners/TimedBanner.h"

// Leads from the world map to the growth package: to the sale, and once it is bought, to its cards.
class UIBannerGrowthPackage : public TimedBanner {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    void OnClickButton() override;

private:
    void ShowTimeToPlay();

    std::shared_ptr<ServerStatics::PermanentEvent> e;  // the sale; null without one
};
