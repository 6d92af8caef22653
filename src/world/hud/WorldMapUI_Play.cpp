/*
 * Runs the two main paths from the map: into a mission and into the next stage. A mission goes
 * from the list popup through PlayMission to OnMissionPlayed, with map touches off in between. The
 * stage button leads to the start popup, or to other offers when the current stage can't be
 * played. The versions without parameters check the tap, while those that take a callback skip
 * that check, so scripts can call them directly.
 */
#include "assets/AssetbundleUrlExtension.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Statics.h"
#include "device/AppReview.h"
#include "engine/objects/MessageBroker.h"
#include "events/EventHelper.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupAllClear.h"
#include "world/WorldMapManager.h"
#include "world/hud/StartInGameButtons.h"
#include "world/hud/WorldMapUI.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/talk/PopupWaitForMinute.h"
#include "world/touch/WorldTouchController.h"

// The missions

void WorldMapUI::ShowNormalMissionList() {
    if (_isBottomUIShowing && TakesTap()) ShowNormalMissionList({}, false);
}

void WorldMapUI::ShowNormalMissionList(std::function<void(bool)> inCallback, bool inTutorial) {
    // The routine is kept in a member and runs on the map itself.
    _missionListRoutine.Start(*this, Co_ShowNormalMissionList(std::move(inCallback), inTutorial));
}

// The callback is taken by value because the routine outlives the call that started it; a
// reference could dangle after the first wait.
Routine WorldMapUI::Co_ShowNormalMissionList(std::function<void(bool)> inCallback, bool inTutorial) {
    co_await NextFrame();
    co_await Until([this] { return !IsShowingMissionUI(); });
    using enum PopupNormalMissionList::EParam;
    const Parameters parameters = {{I_AREA_ID, ServerModel::Instance().currentEpisode()},
                                   {B_TUTORIAL, inTutorial},
                                   {ASSETBUNDLE_URL, AssetbundleUrlExtension::GetPath("mission_popup")},
                                   {WORLD_ID, int(GameConfig::PrevWorldMapInfo())}};
    // The popup may close after the map is gone, hence the test of self. An answer with a mission
    // id starts that mission; without one the caller hears false.
    const auto onClosed = [self = Ref(this), inCallback](const Parameters& answer) {
        MessageBroker::Publish(WorldMapMissionButton::SetMissionNewIcon{});
        if (self && answer.Has(S_MISSION_ID))
            self->PlayMission(answer.Get<int>(I_AREA_ID), answer.Get<std::string>(S_MISSION_ID), inCallback);
        else if (inCallback) inCallback(false);
    };
    PopupManager::Instance().Show<PopupNormalMissionList>(parameters, onClosed);
}

void WorldMapUI::PlayMission(int area, const std::string& missionId, std::function<void(bool)> inCallback) {
    // OnMissionPlayed switches touches on again, so each way out of a mission has to reach it.
    WorldTouchController::Instance()->SetTouchEnable(false);
    const auto onPlayed = WhileThere(*this, [this, inCallback] { OnMissionPlayed(inCallback); });
    MissionScriptEventManager::Instance().StartMission(onPlayed, area, missionId);
}

void WorldMapUI::OnMissionPlayed(std::function<void(bool)> inCallback) {
    const auto map = WorldMapManager::Instance();
    WorldTouchController::Instance()->SetTouchEnable(true);
    SetWorldMapUI(true, true, true);
    map->ScriptEventManager()->StartIdleEvent();

    // Here the season tutorial takes over, and the review popup isn't offered.
    if (GameConfig::GetWorldInfo() == GameConfig::world_1 && ServerDatas::MissionStat::CheckSeason2Tutorial()) {
        StartRoutine(map->SeasonMoveTutorial());
        return;
    }
    AppReview::ShowPopupReview([inCallback] {
        if (inCallback) inCallback(true);
    });
}

// Adapts a plain callback to the popup's signature by dropping the answer; an empty callback is
// allowed.
static PopupManager::ClosedCallback WhenClosed(WorldMapUI::Callback callback) {
    return [callback](const Parameters&) {
        if (callback) callback();
    };
}

void WorldMapUI::PlayWaitAMinute(Callback inCallback) {
    PopupManager::Instance().Show<PopupWaitForMinute>(nullptr, WhenClosed(inCallback));
}

// The next stage

void WorldMapUI::StartPuzzle() {
    if (_isBottomUIShowing && TakesTap()) ShowPopupPuzzle({});
}

void WorldMapUI::ShowPopupPuzzle(Callback endCallBack) {
    MessageBroker::Publish(StartInGameButtons::MessageHand{false});
    const std::string stageId = ResourceName::GetStageID(ServerModel::Instance().currentStage());
    const int world = GameConfig::PrevWorldMapInfo();
    // When the current stage isn't playable, an empty list of HIGH_LEVEL rounds leads to the
    // all-clear popup; otherwise GoStage receives OnHighLevel as one of its callbacks.
    if (!Statics::IsPlayableStageByEp(stageId, world)) {
        if (EventHelper::RoundsOf(PermanentEventExtension::HIGH_LEVEL, true).empty())
            return PopupManager::Instance().Show<PopupAllClear>(nullptr, WhenClosed(endCallBack));
        return PopupInGameStart::GoStage(
            {}, endCallBack, [this, endCallBack] { OnHighLevel(endCallBack); }, true);
    }
    // The stage has to load before PreProcess runs, so the start popup never opens for one that
    // failed.
    if (!InGameStarter::Load(stageId, world)) return SimplePopup::Alert("STAGE_NOT_AVAILABLE", endCallBack);
    PopupInGameStart::PreProcess(
        [endCallBack] { PopupManager::Instance().Show<PopupInGameStart>(nullptr, WhenClosed(endCallBack)); });
}
