#pragma once

#include <memory>

#include "world/hud/banners/UIBannerBase.h"

class Label;
namespace ServerStatics {
struct PermanentEvent;
}

// Leads from the world map to the jukebox, until the player has put it up.
class UIBannerMsgSpecialOffer : public UIBannerBase {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override { return remainTime < 0; }
    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    Ref<Skeleton> spine;
    Ref<Label> TXT_RemainTime;
    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy of the season's row; null without one
    int remainTime = -1;                               // seconds
};
