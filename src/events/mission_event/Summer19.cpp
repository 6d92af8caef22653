#include "events/mission_event/Summer19.h"

#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "server/Server.h"
#include "storage/Stored.h"
#include "world/WorldMapManager.h"
#include "world/entry/ArrivalPopups.h"
#include "world/entry/WorldMapTutorial.h"
#include "world/hud/WorldMapUI.h"
#include "world/travel/PopupChangeWorld.h"

namespace EventHelper {

const MissionEvent::Season& Summer19::GetSeason() const {
    static constexpr Season SEASON{
        .world = GameConfig::summer_19,
        .texts = "POPUP_SUMMER",
        .isInvited = UserFlagExtension::SUMMER_TUTORIAL_1,
        .lastStructure = "AREA_SUMMER01_FRAME_RIGHT",
        .returnScript = "sandbar_return",
        .gauge = PlayerValue<std::string>("SUMMER_EVENT_PREV_GAGE"),
        .friends = "SUMMER",
        .finalBundle = "pictures",
        .finalReward = "evw_summer_final",
        .finalPicture = "summer_final_screenshot",
        .startBanner = "UI_SUMMER_INGAME_BANNER_SkeletonData",
        .clearPicture = "icon_coconut_XL",
        .clearBanner = "UI_SUMMER_INGAME_BANNER_2_SkeletonData",
    };
    return SEASON;
}

// Leads to the button of the worlds, and there to the card of this one. The map is then not set up any further, unless
// the player has to stay: the line may be gone, or the event over.
Routine Summer19::Co_Invite() {
    const std::string world(NameOf(GetSeason().world));
    const auto map = WorldMapManager::Instance();
    map->worldMapUI()->SetWorldMapUIEnable(true);
    map->worldMapUI()->SetWorldMapUI(true, true, true);
    WaitForSignal shown;
    map->ShowTutorial(shown, WorldMapTutorial::E_TUTORIAL_TYPE::event_summer);
    co_await shown.Wait();
    map->IsTutorial = false;
    GetSeason().isInvited.Set(true);
    ServerModel::Instance().quitInitFlow = true;
    co_await ArrivalPopups::Co_Show<PopupChangeWorld>({{PopupChangeWorld::EParam::tuto_target, world}});
    ServerModel::Instance().quitInitFlow = false;
}

}  // namespace EventHelper
