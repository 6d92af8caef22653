#pragma once

#include <memory>

#include "world/hud/banners/TimedBanner.h"

namespace ServerStatics {
struct PermanentEvent;
}

// Leads from the world map to the jukebox, until the player has put it up.
class UIBannerMsgSpecialOffer : public TimedBanner {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    void OnClickButton() override;

private:
    std::shared_ptr<ServerStatics::PermanentEvent> e;  // the season; null without one
};
