#include "events/coffee_cave/UIBannerCoffeeCave.h"

#include "data/model/ServerModel.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/objects/ComponentClasses.h"
#include "events/coffee_cave/CoffeeCave.h"

using EventHelper::CoffeeCave;

COMPONENT(UIBannerCoffeeCave);

EventHelper::EventBase& UIBannerCoffeeCave::Event() const { return CoffeeCave::It(); }

// Until an arrival on the map has brought the player's entry, there is no cellar to visit.
void UIBannerCoffeeCave::StartBanner() {
    if (ServerModel::Instance().coffee_info) RoundBanner::StartBanner();
    else ShowBalloon({});
}

std::string UIBannerCoffeeCave::CallToCollect() const {
    return CoffeeCave::It().HasUnclaimedResult() ? "BT_GET_REWARD" : "";
}

void UIBannerCoffeeCave::UpdateBannerInfo() {
    RoundBanner::UpdateBannerInfo();
    const bool isOver = Round() && Round()->GetLeftTime() < TimeSpan();
    if (isOver && !IsBannerDisable()) ShowBalloon(CallToCollect());
}

std::string UIBannerCoffeeCave::NextIdle() {
    return CoffeeCave::It().IsHotTimeEvent() ? "caffeine_idle1" : RoundBanner::NextIdle();
}

Routine UIBannerCoffeeCave::Co_Visit(int raceId) { return CoffeeCave::It().Co_ClickBanner(raceId); }
