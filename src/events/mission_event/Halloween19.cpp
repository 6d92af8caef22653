/*
 * Supplies what is particular to the Halloween 2019 season of a mission event: a table of texts,
 * pictures, flags and bundles, the skins for two buttons on the map, and the invitation popup. The
 * invitation and its flag are tied together through the table's isInvited.
 */
#include "events/mission_event/Halloween19.h"

#include "data/model/UserFlagExtension.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/mission_event/PopupHalloween19Intro.h"
#include "server/Server.h"
#include "storage/Stored.h"
#include "world/entry/ArrivalPopups.h"
#include "world/hud/WorldMapUI.h"

namespace EventHelper {

const MissionEvent::Season& Halloween19::GetSeason() const {
    // Static because the method returns a reference to it, which has to outlive the call.
    static constexpr Season SEASON{
        .world = GameConfig::halloween_19,
        .texts = "POPUP_HALLOWEEN19",
        .isInvited = UserFlagExtension::HALLOWEEN_TUTORIAL_19,
        .lastStructure = "HALLOWEEN_EVENT_OBJECT_PARTYCHAIR",
        .returnScript = "wood_return",
        .gauge = PlayerValue<std::string>("HALLOWEEN19_EVENT_PREV_GAGE"),
        .friends = "HALLOWEEN",
        .finalBundle = "halloween_19",
        .finalReward = "img_final_reward_XL",
        .finalPicture = "final_screenshot",
        .startBanner = "UI_HALLOWEEN_BANNER_SkeletonData",
        .clearPicture = "icon_reward_XL",
        .clearBanner = "UI_HALLOWEEN_BANNER_2_SkeletonData",
    };
    return SEASON;
}

void Halloween19::DressButtons() const {
    const auto bars = WorldMapUI();
    // Without a world map there are no buttons to dress.
    if (!bars) return;
    bars->SetMissionIconSkin(WorldMapMissionButton::EMISSION_SKIN::halloween);
    bars->ChangeGameStartSkin(::WorldMapUI::E_START_BT_SKIN::HALLOWEEN);
}

Routine Halloween19::Co_Invite() {
    // Handed to Co_Show instead of being run here, so that starting the routine doesn't by itself
    // mark the player as invited.
    const auto remember = [this] { GetSeason().isInvited.Set(true); };
    // Start this only while RoundToShow has a round, since its result is dereferenced.
    co_await ArrivalPopups::Co_Show<PopupHalloween19Intro>({{PopupHalloween19Intro::EVENT, *RoundToShow()}}, remember);
}

}  // namespace EventHelper
