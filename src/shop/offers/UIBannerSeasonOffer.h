#pragma once

#include <memory>

#include "world/hud/banners/TimedBanner.h"

namespace ServerStatics {
struct PermanentEvent;
}

// Leads from the world map to the season's offer, until the player has all of it.
class UIBannerSeasonOffer : public TimedBanner {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override;
    void OnClickButton() override;

private:
    std::shared_ptr<ServerStatics::PermanentEvent> _round;  // null without one
};
