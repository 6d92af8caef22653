#pragma once

#include "data/statics/Statics.h"
#include "world/hud/banners/UIBannerBase.h"

// Leads from the world map to the platform's page for players, in clients that have the platform.
class UIBannerCommunity : public UIBannerBase {
public:
    bool IsBannerDisable() override { return !Statics::Instance().IsEnabledParloSdk(); }
    void OnClickButton() override;
};
