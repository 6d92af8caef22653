#pragma once

#include "data/statics/events/PermanentEvent.h"
#include "world/hud/banners/UIBannerBase.h"

class Label;

// Leads from the world map to the season's offer, until the player has all of it.
class UIBannerSeasonOffer : public UIBannerBase {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override;
    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    Ref<Skeleton> spine;
    Ref<GameObject> OBJ_balloon;
    Ref<Label> TXT_balloon, TXT_RemainTime;
    ServerStatics::PermanentEvent events;  // a copy of the round's row
    int remainTime = -1;                   // seconds; -1 without a round
};
