/*
 * A script event without parameters that asks the map for a short waiting scene. Play passes the
 * completion along in the message and doesn't complete by itself.
 */
#include "world/hud/MessageWorldMapUI.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// The little scene that tells that some time passes.
class PlayToWaitAMinute : public BaseScriptEventData {
public:
    void Parse(const ScriptValue&) override {}
    std::vector<std::string> GetParams() const override { return {}; }

    void Play() override {
        StoryMap::Ask("a moment's wait", MessageWorldMapUI::MessagePlayToWaitAMinute{Completion()});
    }
    // Skipping ends the event directly and sends the map nothing.
    void Skip() override { OnComplete(); }
};

[[maybe_unused]] const bool isPlayToWaitAMinuteKnown =
    BaseScriptEventData::AddKind<PlayToWaitAMinute>("PlayToWaitAMinute");

}  // namespace
}  // namespace ScriptEventData
