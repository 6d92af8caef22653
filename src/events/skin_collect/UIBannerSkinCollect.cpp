/*
 * Puts the feasts' banners on the map: each class only names its feast, and UIBannerSkinCollect
 * does the rest through Feast(). A new feast needs its COMPONENT line and its Feast() here.
 */
#include "events/skin_collect/UIBannerSkinCollect.h"

#include "core/GameConfig.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/objects/ComponentClasses.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/Spring.h"
#include "events/skin_collect/Valentine.h"
#include "events/skin_collect/Wedding.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerSpring);
COMPONENT(UIBannerChristmas);
COMPONENT(UIBannerHalloween);
COMPONENT(UIBannerValentine);
COMPONENT(UIBannerWedding);

EventHelper::SkinCollect& UIBannerSpring::Feast() const { return EventHelper::Spring::It(); }
EventHelper::SkinCollect& UIBannerChristmas::Feast() const { return EventHelper::Christmas::It(); }
EventHelper::SkinCollect& UIBannerHalloween::Feast() const { return EventHelper::Halloween::It(); }
EventHelper::SkinCollect& UIBannerValentine::Feast() const { return EventHelper::Valentine::It(); }
EventHelper::SkinCollect& UIBannerWedding::Feast() const { return EventHelper::Wedding::It(); }

EventHelper::EventBase& UIBannerSkinCollect::Event() const { return Feast(); }

std::string UIBannerSkinCollect::Comment() const {
    // Asked first and without a round, because the last look can still be due when the feast is
    // over. For spring the key is "SPRING_BALLOON_GET_REWARD".
    if (Feast().IsFinalSkinDue(GameConfig::GetWorldInfo())) return Feast().Name() + "_BALLOON_GET_REWARD";
    // Round() may be null, so it is tested before it is used.
    return Round() && Feast().IsRewardable(*Round()) ? "BT_GET_REWARD" : "";
}

Routine UIBannerSkinCollect::Co_Visit(int raceId) {
    Feast().ServerAPI_info(raceId);
    // The popup's type comes from the feast, so one visit serves all five banners.
    PopupManager::Instance().Show(Feast().GetFeast().mainPopupType, {}, {});
    co_return;
}
