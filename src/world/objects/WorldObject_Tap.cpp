/*
 * Decides what a tap on a map object does. ClickObject gives its feedback first and then follows
 * the first thing that applies: a timed mission aimed at this object, a popup, or a script. Popup
 * and picture come from the script data of the current animation id, so they change with the
 * object's state. Opening a popup from here stops the idle events of the townsfolk, and its
 * callback starts them again.
 */
#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "events/EventHelper.h"
#include "shop/PopupCashShopV2.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/animals/IStationaryAnimal.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/map/BaseMapObjectData.h"
#include "world/missions/FinishNowPrice.h"
#include "world/missions/MissionEventManager.h"
#include "world/missions/PopupTimeMissionInfo.h"
#include "world/objects/WorldObject.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

static bool AreBarsLocked() { return WorldMapManager::Instance()->worldMapUI()->LockedUI(); }

// Needs no object, so callbacks can use it after the tapped one is gone. It does nothing when the
// map or its script manager is missing.
static void LetTownsfolkIdle(bool isAllowed) {
    const auto map = WorldMapManager::Instance();
    if (!map || !map->ScriptEventManager()) return;
    if (isAllowed) map->ScriptEventManager()->StartIdleEvent();
    else map->ScriptEventManager()->StopIdleEvent();
}

void WorldObject::ShowOverQuietTown(const std::type_info& popupType) {
    // Stopped before the popup shows; the callback is what starts them again, whatever the answer
    // holds.
    LetTownsfolkIdle(false);
    PopupManager::Instance().Show(popupType, nullptr, [](const Parameters&) { LetTownsfolkIdle(true); });
}

void WorldObject::ClickObject() {
    if (!WorldTouchController::Instance()->TouchEnable() || SimpleLoading::IsShowing()) return;
    if (_nonFlyingObject) _nonFlyingObject->OnTouchSKA();
    PlayClickAnimation();
    // May change _currentAniId, so the popup and picture looked up below belong to the state after
    // the tap.
    SwitchToggle();

    for (const auto& [missionId, end] : MissionEventManager::Instance().GetPlayingTimeMissionData()) {
        if (AreBarsLocked()) return;
        const auto mission = Statics::Instance().mission.Get(missionId);
        // The end is compared with the server's time and counts as over at the very moment: an end
        // of 100 at server time 100 starts the mission. A mission without a static row is passed
        // over.
        if (_data && mission && mission->time_target_world_structure_id == _data->id)
            return OpenTimeMission(missionId, end <= ServerModel::Instance().serverTime());
    }

    // A popup takes precedence; a script plays only for a state without one, and only if the
    // animation check allows it.
    if (!ExtensionMethod::IsNullOrEmpty(GetCurrentPopupName())) OpenPopup();
    else if (CheckPlayingInterableAnimation() && !GetCurrentScriptName().empty())
        _manager->PlayScript(GetCurrentScriptName());
}

void WorldObject::PlayClickAnimation() {
    const auto pulse = [](Transform& body) {
        // A second tap may come in mid-pulse. Unless the old tween is stopped and the scale set
        // back to 1, the new pulse would start from a swollen size.
        Tween::Kill(body);
        body.SetLocalScale({1, 1, 1});
        Tween::PunchScale(body, {0.05f, 0.05f, 0}, 0.3, 3, 0);
    };
    // An object without a tagged child pulses alone; otherwise everything that shares the tag
    // pulses together.
    if (!_child || _child->tag.empty()) return pulse(*_clickBody);
    for (const Ref<WorldObject>& part : _manager->GetTagged(_child->tag)) pulse(*part->_child->transform);
}

void WorldObject::OpenTimeMission(const std::string& missionId, bool isOver) {
    if (!isOver) {
        // A mission that still runs only shows its info, and not on top of another popup.
        if (PopupManager::Instance().hasNoPopup()) ShowTimeMissionInfo(missionId);
        return;
    }
    // The time is up, so the price agreed to is 0. Open popups are closed before the mission
    // starts.
    FinishNowPrice::Agree(missionId, 0);
    PopupManager::Instance().CloseAll();
    StartMission(ServerModel::Instance().currentEpisode(), missionId);
}

void WorldObject::StartMission(int inArearId, const std::string& inMissionId) {
    // Brings back the idle events and the UI when the mission manager calls it. It captures
    // nothing, so it doesn't depend on the tapped object.
    const auto giveBack = [] {
        LetTownsfolkIdle(true);
        MessageBroker::Publish(MessageWorldMapUI::MessageSetAllUIActive{true});
    };
    MissionScriptEventManager::Instance().StartMission(giveBack, inArearId, inMissionId);
}

void WorldObject::ShowTimeMissionInfo(const std::string& inMissionId) {
    using enum PopupTimeMissionInfo::EParam;
    // The answer decides: a completed mission's id starts that mission, too little currency leads
    // to the cash shop, and with neither nothing follows.
    PopupManager::Instance().Show<PopupTimeMissionInfo>({{S_MISSION_ID, inMissionId}}, [](const Parameters& answer) {
        if (answer.Has(S_COMPLETE_MISSION_ID)) {
            StartMission(ServerModel::Instance().currentEpisode(), answer.Get<std::string>(S_COMPLETE_MISSION_ID));
        } else if (answer.Has(B_NOT_ENOUGH_BILL)) {
            AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
            PopupCashShopV2::OpenPopup(true, {}, {}, nullptr);
        }
    });
}

void WorldObject::OpenPopup() const {
    const std::type_info* popupType = ComponentClasses::TypeOf(GetCurrentPopupName());
    // Checked before the lock, so a wrong name in the map data is logged even while the bars are
    // locked.
    if (!popupType || !PopupAttribute::Of(*popupType))
        return Log::Error("a tap on " + _id + " asks for the unknown popup " + GetCurrentPopupName());
    if (AreBarsLocked()) return;
    const auto takes = [&](auto* event) { return event->OnTownPopup(*popupType, GetCurrentPictureName()); };
    // Running events are offered the popup first, and the first to take it ends the search. If
    // none does, or there are no events, the object's own popup opens.
    if (!std::ranges::any_of(EventHelper::EventInstances(), takes)) ShowOverQuietTown(*popupType);
}

// Looked up by the plain id without the layer, so a change of skin alone doesn't alter the popup.
// Without map data it is empty, and ClickObject goes on to the script.
std::string WorldObject::GetCurrentPopupName() const {
    return _mapObjectData ? _mapObjectData->ScriptData.Get(_currentAniId).PopupName : "";
}

std::string WorldObject::GetCurrentPictureName() const {
    return _mapObjectData ? _mapObjectData->ScriptData.Get(_currentAniId).PictureName : "";
}
