#include "world/script/MissionScriptEventManager.h"

#include <algorithm>

#include "app/AppManager.h"
#include "core/platform/QorBuildSettings.h"
#include "data/AskEvents.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/world/EventMission.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/objects/MessageBroker.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/TramObject.h"
#include "world/WorldMapManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/BubbleController.h"
#include "world/characters/CharacterManager.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/WorldMapMissionButton.h"
#include "world/missions/Chapter.h"
#include "world/missions/MissionEventManager.h"
#include "world/objects/WorldDecoManager.h"
#include "world/script/HVNLuaStateManager.h"
#include "world/script/ScriptChanges.h"
#include "world/script/ScriptEvent.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

using ServerStatics::Mission;

namespace {

constexpr std::string_view INTRO_MISSION = "AREA01_INTRO", TUTORIAL_MISSION = "AREA01_ABORTWORK_BROKENWOOD";

void SetMapTouchEnable(bool enable) {
    if (const auto touch = WorldTouchController::Instance()) touch->SetTouchEnable(enable);
}

void RestoreMapAfterStory() {
    if (const auto camera = WorldCameraController::Instance()) camera->Clear();
    const auto map = WorldMapManager::Instance();
    if (map && map->BubbleManager()) map->BubbleManager()->SetObjectBubbleEnable(true);
    if (map && map->m_tram()) map->m_tram()->ShowTram();
}

void GoToTitle() { AppManager::GoToTitle(false); }

// It takes time, and its first script has been played.
bool IsUnderWay(const std::string& missionId) {
    const auto state = ServerModel::Instance().mission_stat_set.Get(missionId);
    return state && state->playingTimeMission();
}

// A mission that takes time begins with its first script and is cleared with its second. False when it can't be paid.
bool RecordMission(Json& batch, const std::string& id) {
    const auto row = Statics::Instance().mission.Get(id);
    const auto state = ServerModel::Instance().mission_stat_set.Get(id);
    if (state && state->isClear()) return true;

    bool isRecorded = false;
    const auto note = [&](bool isSuccess) { isRecorded = isSuccess; };  // these calls answer before they return
    const bool isRunning = IsUnderWay(id);
    Server& server = Server::Instance();
    if (row && row->timeMission() && !isRunning)
        batch.Add(server.mission_set(note, id, Json::Object().Set("count", "0"), true));
    else batch.Add(server.mission_clear(note, id, isRunning && state->TimeMissionPrice > 0, true));
    return isRecorded;
}

}  // namespace

MissionScriptEventManager::MissionScriptEventManager() : _scriptEvent(std::make_unique<ScriptEvent>()) {}

MissionScriptEventManager::~MissionScriptEventManager() {
    if (_isFastForward) Time::scale = 1;
}

bool MissionScriptEventManager::playingEvent() const { return _scriptEvent->PlayingEvent(); }

// Starting

void MissionScriptEventManager::StartMission(Callback inCallback, int inAreaId, const std::string& inMissionId) {
    using enum AnalyticsManager::EventType;
    if (inMissionId == INTRO_MISSION) {
        AnalyticsManager::SendEvent(mission_0_start);
        AnalyticsManager::TutorialBegin();
    } else if (inMissionId == TUTORIAL_MISSION) {
        AnalyticsManager::SendEvent(mission_1_start);
    }

    const auto restore = [inCallback, inMissionId] {
        if (inMissionId == TUTORIAL_MISSION) {
            AnalyticsManager::SendEvent(mission_1_end);
            AnalyticsManager::TutorialComplete();
        }
        RestoreMapAfterStory();
        if (inCallback) inCallback();
    };
    if (!LoadEventByMissionId(inMissionId)) {
        ServerModel::Instance().Dispatch("user_attr");  // the counters show the price as paid already
        return restore();
    }
    PlayOnClearedMap(inMissionId, true, [=, this] { MissionComplete(restore, inAreaId, inMissionId); });
}

// The map is still as the mission before has left it.
void MissionScriptEventManager::StartConnectedMission(Callback inCallback, int inAreaId,
                                                      const std::string& inMissionId) {
    if (LoadEventByMissionId(inMissionId))
        StartEvent([=, this] { MissionComplete(inCallback, inAreaId, inMissionId); });
    else inCallback();
}

void MissionScriptEventManager::StartEventMission(Callback inCallback,
                                                  const ServerStatics::EventMission& eventMission) {
    SetMapTouchEnable(false);
    const auto restore = [inCallback] {
        MessageBroker::Publish(MessageWorldMapUI::MessageSetAllUIActive{true});
        RestoreMapAfterStory();
        SetMapTouchEnable(true);
        if (inCallback) inCallback();
    };
    if (!LoadEventFromPackage(eventMission.script_name)) return restore();
    _roundOfStory = AskEvents::RunningRound(eventMission.event_id);
    PlayOnClearedMap(eventMission.id, false, [this, restore, id = eventMission.id, eventId = eventMission.event_id] {
        EventMissionComplete(restore, id, eventId);
    });
}

bool MissionScriptEventManager::LoadEventByMissionId(const std::string& missionId) {
    const auto row = Statics::Instance().mission.Get(missionId);
    if (!row) {
        Log::Error("There is no mission " + missionId);
        return false;
    }
    if (!row->timeMission() || row->ScriptNames.empty()) return LoadEventFromPackage(row->script_name);
    const bool playsSecond = IsUnderWay(missionId) && row->ScriptNames.size() > 1;
    return LoadEventFromPackage(row->ScriptNames[playsSecond ? 1 : 0]);
}

bool MissionScriptEventManager::LoadEventFromPackage(const std::string& inScriptName) {
    if (playingEvent()) EndPlaying();
    if (_scriptEvent->SetScript(HVNLuaStateManager::Instance().GetScript(inScriptName), inScriptName)) return true;
    if (QorBuildSettings::IsService()) SimplePopup::Alert("E_STORY_UNAVAILABLE");  // others have seen the cause
    return false;
}

// Playing

// A popup that the player has opened meanwhile, such as the team's home, would hide the story.
void MissionScriptEventManager::PlayOnClearedMap(const std::string& missionId, bool stopsIdleMotions,
                                                 Callback onEnded) {
    PopupManager::Instance().CloseAll();
    MessageBroker::Publish(MessageWorldMapUI::MessageSetAllUIActive{false});
    const auto map = WorldMapManager::Instance();
    const bool hasMap = map && map->ScriptEventManager();  // which its boot makes last
    if (hasMap) {
        map->CloseTimeMissionBubble(missionId);
        // One that takes time may be ended by a tap on the building, with everybody in plain sight.
        if (stopsIdleMotions) map->ScriptEventManager()->StopIdleEvent(IsUnderWay(missionId));
        map->CloseAllCharacterBubbles();
        map->BubbleManager()->SetObjectBubbleEnable(false);
        if (const auto tram = map->m_tram()) tram->HideTram();
    }
    StartEvent(std::move(onEnded));
    if (!hasMap || !map) return;
    map->CharacterManager()->SetVisible(true);
    map->DecoManager()->SetVisible(true);
}

// A story that breaks off while it plays counts as told: its changes are recorded from the script.
void MissionScriptEventManager::StartEvent(Callback onEnded) {
    MessageBroker::Publish(MessageWorldMapUI::MessageBtnFastForwardEnable{true});
    if (const auto map = WorldMapManager::Instance()) map->Updater.Add(*this, &MissionScriptEventManager::Updater);
    static_cast<void>(_scriptEvent->StartEvent([this, onEnded = std::move(onEnded)](bool) {
        EndPlaying();
        onEnded();
    }));
}

void MissionScriptEventManager::Updater(float) { _scriptEvent->Update(); }

void MissionScriptEventManager::EndPlaying() {
    if (const auto map = WorldMapManager::Instance()) map->Updater.Remove(*this, &MissionScriptEventManager::Updater);
    if (_isFastForward) SetFastFoward(false);
    MessageBroker::Publish(MessageWorldMapUI::MessageBtnFastForwardEnable{false});
}

void MissionScriptEventManager::SkipAllEvents() { _scriptEvent->SkipAllEvents(); }

void MissionScriptEventManager::StopAllEvents() {
    if (playingEvent()) _scriptEvent->Stop(false);
    else EndPlaying();
}

void MissionScriptEventManager::Clear() {
    _scriptEvent->ResetData();
    _scriptEvent->Clear();
    EndPlaying();
}

void MissionScriptEventManager::SetFastFoward(bool b) {
    const float ratio = MISSION_FAST_FORWARD_RATIO();
    _isFastForward = b;
    Time::scale = b && ratio > 0 ? ratio : 1;
    MessageBroker::Publish(MessageWorldMapUI::MessageSetNoiseFilter{b});
}

// Recording

void MissionScriptEventManager::GetUpdateObjectJson(Json& refBatch, const ScriptEvent& script) {
    ScriptChanges changes;
    changes.Add(script);
    changes.Apply(refBatch);
}

void MissionScriptEventManager::MissionComplete(Callback inCallback, int inAreaId, const std::string& inMissionId) {
    Json batch = Json::Array();
    {
        const OfflineValidationDataManager::OneChange change;  // a kill keeps the price and the world, or neither
        if (!RecordMission(batch, inMissionId)) return SimplePopup::Alert("E_MISSION_NOT_RECORDED", GoToTitle);
        GetUpdateObjectJson(batch, *_scriptEvent);
    }
    UploadOfflineLog();
    ServerModel::Instance().Dispatch("user_attr");
    const auto onAnswered = SimpleLoading::ShowUntil([=, this](bool isSuccess) {
        if (isSuccess) GoOnAfter(inCallback, inAreaId, inMissionId);
        else ServerFailure::Alert(GoToTitle);
    });
    Server::Instance().batch(onAnswered, batch);
}

void MissionScriptEventManager::GoOnAfter(Callback inCallback, int inAreaId, const std::string& inMissionId) {
    MissionEventManager& missions = MissionEventManager::Instance();
    if (missions.IsCompleteMission(inMissionId, false)) missions.AddPrevCompleteMissionIds(inMissionId);
    if (const auto map = WorldMapManager::Instance()) map->CheckTimeMissionBubble();

    const auto connections = missions.GetMissionList(inAreaId, Mission::CONNECTION);
    if (!connections.empty()) return StartConnectedMission(inCallback, inAreaId, connections.front()->id);

    const auto isOfNextArea = [&](const Mission& mission) { return mission.area - 1 == inAreaId; };
    if (missions.GetMissionList(inAreaId, Mission::NORMAL).empty() &&
        RowFilter::First(Statics::Instance().mission, isOfNextArea))
        return GoToNextAreaAndStartScript(inCallback, inAreaId + 1);

    inCallback();
    MessageBroker::Publish(WorldMapMissionButton::SetMissionNewIcon{});
}

void MissionScriptEventManager::GoToNextAreaAndStartScript(Callback inCallback, int area) {
    Chapter::Open(area);
    const auto connections = MissionEventManager::Instance().GetMissionList(area, Mission::CONNECTION);
    if (connections.empty()) inCallback();
    else StartConnectedMission(inCallback, area, connections.front()->id);
}

void MissionScriptEventManager::EventMissionComplete(Callback inCallback, const std::string& inMissionId,
                                                     int event_id) {
    Json batch = Json::Array();
    bool isRecorded = false;
    {
        const OfflineValidationDataManager::OneChange change;
        const auto note = [&](bool isSuccess) { isRecorded = isSuccess; };
        batch.Add(Server::Instance().eventworld_missionClear(note, inMissionId, event_id, false, true));
        if (isRecorded) GetUpdateObjectJson(batch, *_scriptEvent);
    }
    _roundOfStory = 0;
    const auto onAnswered = SimpleLoading::ShowUntil([=](bool isSuccess) {
        if (!isRecorded) SimplePopup::Alert("E_MISSION_NOT_RECORDED", GoToTitle, "!");
        else if (!isSuccess) ServerFailure::Alert(GoToTitle, "!");
        inCallback();
    });
    Server::Instance().batch(onAnswered, batch);
}
