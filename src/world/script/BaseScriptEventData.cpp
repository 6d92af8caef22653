#include "world/script/BaseScriptEventData.h"

#include <algorithm>
#include <map>
#include <utility>

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "world/script/ScriptEvent.h"

namespace ScriptEventData {

static auto& ActionKinds() {
    static std::map<std::string_view, Owned<BaseScriptEventData> (*)()> kinds;
    return kinds;
}

bool BaseScriptEventData::AddKind(std::string_view name, Owned<BaseScriptEventData> (*create)()) {
    return ActionKinds().emplace(name, create).second;
}

Owned<BaseScriptEventData> BaseScriptEventData::Create(std::string_view kind) {
    const auto found = ActionKinds().find(kind);
    return found == ActionKinds().end() ? nullptr : found->second();
}

void BaseScriptEventData::Initialize(std::int64_t inEventId, const ScriptValue& inTriggerEventIds,
                                     const ScriptValue& inArg, Ref<ScriptEvent> inParent,
                                     std::function<void(BaseScriptEventData&)> inCallback) {
    parent = inParent;
    _eventId = inEventId;
    if (!inTriggerEventIds.IsTable()) throw std::runtime_error("prevIds is missing");
    if (inTriggerEventIds.Length() > 0)
        for (const auto& entry : inTriggerEventIds.Entries()) _triggerEventIds.push_back(entry.value.Whole());
    _completeCallback = std::move(inCallback);
    Parse(inArg);
}

bool BaseScriptEventData::CheckTrigger(const Ids& inCompletePlayDataIds) const {
    const auto isComplete = [&](std::int64_t id) { return std::ranges::count(inCompletePlayDataIds, id) > 0; };
    return !IsFirstEvent() && std::ranges::all_of(_triggerEventIds, isComplete);
}

void BaseScriptEventData::Stop() {
    _completeCallback = nullptr;
    Skip();
}

void BaseScriptEventData::OnComplete() {
    const auto report = std::exchange(_completeCallback, nullptr);
    if (!report) return;
    if (GameConfig::DEV_TESTER())
        Log::Info(Text::Format("[LUA] OnComplete : {0} : {1}", _eventId, parent ? parent->ScriptName() : ""));
    report(*this);
}

}  // namespace ScriptEventData
