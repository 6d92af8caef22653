/*
 * A script event that turns a popup name into a message for the map's interface. The reward goes
 * through StoryMap with a completion in its message, while the other names are published and the
 * event completes at once.
 */
#include "engine/Log.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Parameters.h"
#include "engine/values/Text.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Opens the list of missions or the next stage's popup, or shows a mission's reward. Only the reward is waited for.
class ShowPopup : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _name = Convert(inArg, "Name", "");
        _missionId = Convert(inArg, "MissionId", "");
    }
    std::vector<std::string> GetParams() const override { return {"Name", "MissionId"}; }

    void Play() override {
        using namespace MessageWorldMapUI;
        // This branch returns before OnComplete below, because the completion in the message ends
        // the event later.
        if (_name == "SubtitleMissionReward")
            return StoryMap::Ask("a reward", MessageSubtitleReward{_missionId, Completion()}, Parameters());

        // An unknown name is logged and an empty one passes silently. Both still complete, so the
        // script doesn't get stuck on them.
        if (_name == "Mission") MessageBroker::Publish(MessageShowNormalMissionList{});
        else if (_name == "InGameReady") MessageBroker::Publish(MessageStartPuzzle{});
        else if (!_name.empty()) Log::Warning(Text::Format("the story can't show a popup called {0}", _name));
        OnComplete();
    }
    void Skip() override { OnComplete(); }

private:
    std::string _name, _missionId;
};

[[maybe_unused]] const bool isShowPopupKnown = BaseScriptEventData::AddKind<ShowPopup>("ShowPopup");

}  // namespace
}  // namespace ScriptEventData
