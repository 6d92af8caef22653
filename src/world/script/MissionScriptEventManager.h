#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/statics/Setting.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"

class Json;
class ScriptEvent;

namespace ServerStatics {
struct EventMission;
}

// How much faster a fast-forwarded story runs; up to 1 there is no button for it
inline constexpr Setting MISSION_FAST_FORWARD_RATIO{"mission_fast_forward_ratio", 10.f};

// Plays the story of a mission, records the mission with all that its story has changed, and goes on to the missions
// that play by themselves and to the next chapter. Nothing is paid or recorded before the story's end.
class MissionScriptEventManager : public Object {
public:
    using Callback = std::function<void()>;  // all callbacks may be empty
    using ResultCallback = std::function<void(bool isSuccess)>;

    static MissionScriptEventManager& Instance() { return Single<MissionScriptEventManager>(); }
    MissionScriptEventManager();
    ~MissionScriptEventManager() override;

    // The callback comes when the player may have the map back, and shows the bars again. It comes at once for a
    // mission whose script can't be loaded, and never when a failure leads to the title.
    void StartMission(Callback inCallback, int inAreaId, const std::string& inMissionId);
    // This one sees to the bars and to touch itself, and always calls back.
    void StartEventMission(Callback inCallback, const ServerStatics::EventMission& eventMission);

    int RoundOfStory() const { return _roundOfStory; }  // in which an event's mission began; 0 for none

    bool playingEvent() const;
    const ScriptEvent& scriptEvent() const { return *_scriptEvent; }  // its actions, and how far they are
    void SkipAllEvents();
    void StopAllEvents();  // the mission is recorded all the same
    void Clear();          // nothing is recorded and nobody called

    // Speeds up the whole game. It ends with each script.
    void SetFastFoward(bool b);
    bool IsFastForward() const { return _isFastForward; }

    // Records what a script leaves behind, and adds the calls to a batch.
    static void GetUpdateObjectJson(Json& refBatch, const ScriptEvent& script);
    // Puts the present world back to just before a mission (MissionScriptEventManager_Ready.cpp). When that fails the
    // device keeps what it has.
    void GotoMissionReady(ResultCallback inCallback, const std::string& inMissionId, bool inByAdmin);

private:
    bool LoadEventByMissionId(const std::string& missionId);
    bool LoadEventFromPackage(const std::string& inScriptName);
    void PlayOnClearedMap(const std::string& missionId, bool stopsIdleMotions, Callback onEnded);
    void StartEvent(Callback onEnded);
    void Updater(float seconds);
    void EndPlaying();

    void StartConnectedMission(Callback inCallback, int inAreaId, const std::string& inMissionId);
    void MissionComplete(Callback inCallback, int inAreaId, const std::string& inMissionId);
    void GoOnAfter(Callback inCallback, int inAreaId, const std::string& inMissionId);
    void GoToNextAreaAndStartScript(Callback inCallback, int area);
    void EventMissionComplete(Callback inCallback, const std::string& inMissionId, int event_id);

    std::unique_ptr<ScriptEvent> _scriptEvent;
    bool _isFastForward = false;
    int _roundOfStory = 0;
};
