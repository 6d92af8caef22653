/*
 * Loads a script's actions and plays them as a graph of dependencies. SetScript fills _actions
 * from the table that the script returns, and StartEvent plays those that wait for nothing. An
 * action that ends reports to OnEachEventComplete, which moves its id from playing to complete and
 * sets _eachComplete; the next Update then starts the followers, or ends the run when none is due
 * and none plays. Since actions and callbacks can call back into this object, loops compare _run
 * with the value they began with and give up when it has changed.
 */
#include "world/script/ScriptEvent.h"

#include <algorithm>
#include <utility>

#include "core/platform/QorBuildSettings.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "ui/popup/SimplePopup.h"
#include "world/script/HVNLuaState.h"
#include "world/script/HVNLuaStateManager.h"

namespace {

bool HasActionId(const ScriptEvent::Ids& ids, std::int64_t id) { return std::ranges::find(ids, id) != ids.end(); }

void ReportScriptError(const std::string& text, bool showsAlert) {
    Log::Error(text);
    if (showsAlert) SimplePopup::Alert(text);
}

}  // namespace

ScriptResult ScriptEvent::SetScript(const FoundScript& inScript, const std::string& inScriptName) {
    _scriptName = inScriptName;
    _hasFailed = false;
    // Drops the callback of an earlier run without calling it, so a load that fails is told
    // through the returned result alone. Together with Clear it also makes sure that no old
    // actions remain when the script isn't found.
    ResetData();
    Clear();
    const bool showsAlert = !QorBuildSettings::IsService();
    if (!inScript.state) return Fail(inScript.error, showsAlert);

    HVNLuaState& script = *inScript.state;
    CallGrobalScript(script, BEGIN_EVENT, {_scriptName});
    // A failing script_start is reported, but the load goes on; the next two steps decide whether
    // it succeeds.
    if (const ScriptResult started = CallTargetScript(script, SCRIPT_START); !started)
        ReportScriptError(Text::Format("[{0}] {1}", _scriptName, started.error), QorBuildSettings::IsDev());

    // Half a story would leave half its changes on the map, so none of it is played.
    ScriptResult loaded = CallTargetScript(script, RUN_COMPILED_SCRIPT);
    if (loaded) loaded = ProgressEvents(script);
    // Called after a failed load too, so that BeginEvent gets its counterpart.
    CallGrobalScript(script, END_EVENT, {});
    if (loaded) return loaded;
    Clear();
    return Fail(loaded.error, showsAlert);
}

void ScriptEvent::CallGrobalScript(HVNLuaState& script, const char* inFunctionName, const ScriptArguments& inArgs) {
    const ScriptAnswer answer = script.Call(inFunctionName, inArgs);
    if (answer.ok) return;
    ReportScriptError(Text::Format("[{0}]\n[GB]Script Error!\n\n{1}\n\n{2}", _scriptName, inFunctionName,
                                   script.Explain(answer.error)),
                      QorBuildSettings::IsDev());
}

ScriptResult ScriptEvent::CallTargetScript(HVNLuaState& script, const char* inFunctionName) {
    const ScriptAnswer answer = script.CallIn({"ScriptSet", _scriptName, inFunctionName});
    // An empty error is what makes a ScriptResult count as success.
    return {answer.ok ? "" : script.Explain(answer.error)};
}

ScriptResult ScriptEvent::ProgressEvents(HVNLuaState& script) {
    const ScriptAnswer answer = script.Call(GET_EVENT, {_scriptName});
    if (!answer.ok) return {script.Explain(answer.error)};
    if (answer.values.empty()) return {"루아 코드에 Events = {}를 추가해 주세요."};
    if (!answer.Value().IsTable()) return {"GetEvent gives no table"};

    for (const auto& [key, entry] : answer.Value().Entries()) {
        const auto id = key.Kind() == ScriptValue::EKind::TEXT ? Text::ParseLong(key.View()) : 0;
        if (!id) return {"the id " + key.Text() + " is no number"};
        // An action that can't be created or initialized ends the whole load, with its id and kind
        // in the message. SetScript then clears those added before it.
        try {
            AddEvent(static_cast<std::int32_t>(*id), entry);
        } catch (const std::exception& error) {
            return {Text::Format("action {0} ({1}): {2}", *id, entry["eventFunctionName"].Text(), error.what())};
        }
    }
    return {};
}

void ScriptEvent::AddEvent(std::int64_t inEventId, const ScriptValue& inDicTable) {
    // The first action with an id stays; the second is reported with an alert in every build, and
    // the load continues.
    if (_actions.Has(inEventId))
        return ReportScriptError(Text::Format("{0}에 {1} 아이디가 중복으로 들어가 있습니다!", _scriptName, inEventId),
                                 true);
    if (!inDicTable.IsTable()) return;

    const std::string_view kind = inDicTable["eventFunctionName"].View();
    Owned<Action> action = Action::Create(kind);
    if (!action) throw std::runtime_error("there is no such kind of action");
    action->Initialize(inEventId, inDicTable["prevIds"], inDicTable["events"], this,
                       WhileThere(*this, [this](Action& ended) { OnEachEventComplete(ended); }));

    // An unknown parameter is worth a warning and no more: the action is added all the same.
    const auto known = action->GetParams();
    for (const auto& parameter : inDicTable["events"].Entries())
        if (std::ranges::count(known, parameter.key.Text()) == 0)
            Log::Warning(Text::Format("[{0}] {1} has no parameter {2}", _scriptName, kind, parameter.key.Text()));
    _actions.Add(inEventId, std::move(action));
}

// The callback is stored after ResetData, which would empty it. A first action that ends inside
// its Play doesn't end the run here; the next Update looks for its followers.
ScriptResult ScriptEvent::StartEvent(std::function<void(bool)> inCompleteCallback) {
    ResetData();
    _isPlaying = _isStarted = true;
    _completeEventCallback = std::move(inCompleteCallback);
    bool hasFirst = false;
    try {
        hasFirst = PlayAll(&Action::IsFirstEvent);
    } catch (const std::exception& error) {
        return Fail(error.what(), QorBuildSettings::IsDev());
    }
    if (!hasFirst) Stop(true);
    return {};
}

void ScriptEvent::Update() {
    if (!_isPlaying) return;
    const int run = _run;
    bool mayBeOver = false;
    try {
        const auto isDue = [this](const Action& action) {
            return !HasActionId(_completeIds, action.eventId()) && !HasActionId(_playingIds, action.eventId()) &&
                   action.CheckTrigger(_completeIds);
        };
        // The mark is cleared before the pass, so an end during it is seen in the next frame. If 2
        // waits for 1 and ends inside its Play, this pass returns true and the run goes on; the
        // next one finds nothing due or playing, and the run is over.
        if (std::exchange(_eachComplete, false)) mayBeOver = !PlayAll(isDue) && _playingIds.empty();
        if (run == _run) UpdateActions();
    } catch (const std::exception& error) {
        // The result can be dropped, because Fail has already logged the error and passed false to
        // the callback.
        static_cast<void>(Fail(error.what(), QorBuildSettings::IsDev()));
    }
    if (mayBeOver && run == _run) CheckCompleteEvent();
}

// An action that ends inside its Play lets those further down start in the same pass. False when none was due.
bool ScriptEvent::PlayAll(const std::function<bool(const Action&)>& isDue) {
    const int run = _run;
    bool played = false;
    for (const auto& [id, action] : _actions) {
        if (!isDue(*action)) continue;
        played = true;
        // Must come before Play: an action that ends inside it would not be found among the
        // playing ones, and its end would be ignored.
        _playingIds.push_back(id);
        action->Play();
        // Play may have cleared or replaced _actions, so the loop must not take another step over
        // them.
        if (run != _run) break;
    }
    return played;
}

void ScriptEvent::UpdateActions() {
    const int run = _run;
    _updatedIds = _playingIds;
    // An earlier action's Update may end a later one, which is then passed over.
    for (std::size_t i = 0; run == _run && i < _updatedIds.size(); ++i)
        if (HasActionId(_playingIds, _updatedIds[i])) _actions[_updatedIds[i]]->Update(Time::delta);
}

void ScriptEvent::OnEachEventComplete(const Action& action) {
    const auto* own = _actions.Find(action.eventId());
    // Ignores an action of an earlier load whose id is in use again, a second report of the same
    // end, and reports after the run was stopped.
    if (!own || own->get() != &action || std::erase(_playingIds, action.eventId()) == 0) return;
    _completeIds.push_back(action.eventId());
    _eachComplete = true;
}

// Actions that wait for a missing one, or for each other, stay unplayed.
void ScriptEvent::CheckCompleteEvent() {
    _isPlaying = false;
    // Ends the run without ResetData, so the completed ids can still be read afterwards; Stop
    // clears them.
    ++_run;
    PostProcessing();
    if (const auto callback = std::exchange(_completeEventCallback, nullptr)) callback(true);
}

void ScriptEvent::SkipAllEvents() {
    const int run = _run;
    // Collected beforehand, since a skipped action may report its end and so shorten _playingIds
    // during the walk.
    std::vector<Ref<Action>> playing;
    for (const std::int64_t id : _playingIds) playing.emplace_back(_actions[id].get());
    for (const Ref<Action>& action : playing)
        if (run == _run) Guarded(*this, "Skip", [&] { action->Skip(); });
    if (run == _run) Stop(true);
}

// The callback comes last: it may load and start the next script.
void ScriptEvent::Stop(bool bSuccess) {
    // The callback and _isPlaying are read first, because ResetData wipes both.
    const auto callback = std::exchange(_completeEventCallback, nullptr);
    const bool wasPlaying = _isPlaying;
    ResetData();
    if (wasPlaying) PostProcessing(!bSuccess);
    if (callback) callback(bSuccess);
}

ScriptResult ScriptEvent::Fail(const std::string& error, bool showsAlert) {
    // Put together before Stop, whose callback may load another script and so change _scriptName.
    // _hasFailed is set before it too, for the callback to see.
    const std::string text = Text::Format("[{0}] {1}", _scriptName, error);
    _hasFailed = true;
    Stop(false);
    ReportScriptError(text, showsAlert);
    return {"Event Error : " + text};
}

// Sounds are left alone after a run that ended well and are destroyed when it was cut off; other
// leftovers go in both cases. The order is by kind of leftover, then by id.
void ScriptEvent::PostProcessing(bool isCutOff) {
    std::vector<Ref<Action>> makers;
    for (const auto& [id, action] : _actions)
        if (action->Leftover() != Action::ELeftover::NOTHING &&
            (isCutOff || action->Leftover() != Action::ELeftover::SOUND))
            makers.emplace_back(action.get());
    std::ranges::sort(makers, {}, [](const auto& action) { return std::pair(action->Leftover(), action->eventId()); });
    for (const Ref<Action>& action : makers)
        if (action) Guarded(*this, "Destroy", [&] { action->Destroy(); });
}

void ScriptEvent::ResetData() {
    ++_run;
    _playingIds.clear();
    _completeIds.clear();
    _completeEventCallback = nullptr;
    _isPlaying = false;
}

// Leaves _isPlaying and the callback as they are, which is why SetScript calls ResetData first.
void ScriptEvent::Clear() {
    ++_run;
    _actions.Clear();
    _playingIds.clear();
    _completeIds.clear();
}
