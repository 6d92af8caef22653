#include "events/mission_event/Halloween19.h"

#include "core/WaitForSignal.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/mission_event/PopupHalloween19Intro.h"
#include "server/Server.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/WorldMapUI.h"

namespace EventHelper {

const MissionEvent::Season& Halloween19::GetSeason() const {
    static constexpr Season SEASON{
        .world = GameConfig::halloween_19,
        .texts = "POPUP_HALLOWEEN19",
        .introFlag = UserFlagExtension::HALLOWEEN_TUTORIAL_19,
        .lastStructure = "HALLOWEEN_EVENT_OBJECT_PARTYCHAIR",
        .returnScript = "wood_return",
        .gauge = UserFlagExtension::HALLOWEEN19_EVENT_PREV_GAGE,
        .friends = "HALLOWEEN",
        .finalBundle = "halloween_19",
        .finalReward = "img_final_reward_XL",
        .finalPicture = "final_screenshot",
    };
    return SEASON;
}

void Halloween19::DressButtons() const {
    const auto bars = WorldMapUI();
    if (!bars) return;
    bars->SetMissionIconSkin(WorldMapMissionButton::EMISSION_SKIN::halloween);
    bars->ChangeGameStartSkin(::WorldMapUI::E_START_BT_SKIN::HALLOWEEN);
}

Routine Halloween19::Co_Invite() {
    WaitForSignal closed;
    const auto onClosed = [closed, flag = GetSeason().introFlag](const Parameters&) mutable {
        Server::Instance().userflag_update({}, flag, "1", false);
        closed.Signal();
    };
    PopupManager::Instance().Show<PopupHalloween19Intro>({{"event", *Get(true, false).front()}}, onClosed);
    co_await closed.Wait();
}

}  // namespace EventHelper
