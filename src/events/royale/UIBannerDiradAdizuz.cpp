#include "events/royale/UIBannerDiradAdizuz.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerDiradAdizuz);

std::string UIBannerDiradAdizuz::CallToCollect() const {
    const auto& show = EventHelper::DiradAdizuz::It();
    if (!show.HasUnclaimedResult()) return {};
    return show.HasPrize() ? "BT_GET_REWARD" : "COMMON_SEASON_CONFIRM";
}
