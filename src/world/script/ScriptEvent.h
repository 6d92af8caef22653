#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptResult.h"

class HVNLuaState;
struct FoundScript;

// Plays one story script. The script runs only while it is loaded, and hands over a table of actions; each action then
// starts when those that it waits for have ended. The owner loads it anew before every run, calls Update in every frame
// of the run, and keeps it alive through each of these calls.
//
//   if (graph.SetScript(HVNLuaStateManager::Instance().GetScript(name), name)) graph.StartEvent(onEnded);
//
// Failures are logged here, and developers see an alert.
class ScriptEvent : public Object {
public:
    using Action = ScriptEventData::BaseScriptEventData;
    using Actions = OrderedMap<std::int64_t, Owned<Action>>;
    using Ids = Action::Ids;

    ScriptResult SetScript(const FoundScript& inScript, const std::string& inScriptName);

    // The callback comes once, with false when the run is stopped so or fails; for a script without a first action
    // inside this call.
    ScriptResult StartEvent(std::function<void(bool)> inCompleteCallback);
    void Update();

    void SkipAllEvents();      // skips what plays, and ends with success; the rest is never played
    void Stop(bool bSuccess);  // what plays is not told, but its reports no longer count
    void ResetData();          // forgets the run and its callback
    void Clear();              // forgets the actions

    const std::string& ScriptName() const { return _scriptName; }
    bool PlayingEvent() const { return _isPlaying; }
    bool IsStarted() const { return _isStarted; }  // ever
    bool HasFailed() const { return _hasFailed; }  // its latest load or run, with an error
    const Actions& PlayDataList() const { return _actions; }
    const Ids& CompletePlayDataIds() const { return _completeIds; }
    const Ids& PlayingPlayDataIds() const { return _playingIds; }
    int GetHashCode() const { return _number; }  // its own among all graphs, for the names of its decorations

private:
    static constexpr const char* BEGIN_EVENT = "BeginEvent";
    static constexpr const char* GET_EVENT = "GetEvent";
    static constexpr const char* END_EVENT = "EndEvent";
    static constexpr const char* SCRIPT_START = "script_start";
    static constexpr const char* RUN_COMPILED_SCRIPT = "RunCompiledScript";

    void CallGrobalScript(HVNLuaState& script, const char* inFunctionName, const std::vector<ScriptValue>& inArgs);
    ScriptResult CallTargetScript(HVNLuaState& script, const char* inFunctionName);
    ScriptResult ProgressEvents(HVNLuaState& script);
    void AddEvent(std::int64_t inEventId, const ScriptValue& inDicTable);

    bool PlayAll(const std::function<bool(const Action&)>& isDue);
    void UpdateActions();
    void OnEachEventComplete(const Action& action);
    void CheckCompleteEvent();
    void PostProcessing(bool isCutOff = false);
    ScriptResult Fail(const std::string& error, bool showsAlert);

    static inline int _lastNumber = 0;

    const int _number = ++_lastNumber;
    std::string _scriptName;
    Actions _actions;  // in the script's order
    Ids _completeIds, _playingIds;
    Ids _updatedIds;  // a copy of the playing ones, which end while they are walked
    std::function<void(bool)> _completeEventCallback;
    int _run = 0;  // changes when a run ends, since whatever an action calls may end it and begin the next
    bool _isPlaying = false, _isStarted = false, _hasFailed = false;
    bool _eachComplete = false;  // an action has ended since followers were last looked for
};
