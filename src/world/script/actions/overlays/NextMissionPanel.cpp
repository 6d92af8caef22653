/*
 * Two script events that put messages on the broker: one begins the next-mission panel, the other
 * ends it. Parse builds the message from the script's arguments, and Play publishes it and
 * completes in the same call, so the script moves on without waiting for the panel. The constants
 * at the end register each class under its event name during static initialization.
 */
#include "engine/objects/MessageBroker.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/script/BaseScriptEventData.h"

namespace ScriptEventData {
namespace {

// Brings in the panel that announces a mission.
class NextMissionPanelBegin : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        // With no arguments the message carries the name "None" and a duration of 1.
        _message = {Convert(inArg, "MissionName", "None"), Convert(inArg, "Duration", 1.f)};
    }
    std::vector<std::string> GetParams() const override { return {"MissionName", "Duration"}; }

    void Play() override {
        MessageBroker::Publish(_message);
        OnComplete();
    }
    // Skipping publishes as well, so a panel that has begun still gets its end.
    void Skip() override { Play(); }

private:
    MessageWorldMapUI::MessageBeginNextMissionPanel _message;
};

// Sends it on its way.
class NextMissionPanelEnd : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override { _message = {Convert(inArg, "MissionName", "None")}; }
    std::vector<std::string> GetParams() const override { return {"MissionName"}; }

    void Play() override {
        MessageBroker::Publish(_message);
        OnComplete();
    }
    void Skip() override { Play(); }

private:
    MessageWorldMapUI::MessageEndNextMissionPanel _message;
};

[[maybe_unused]] const bool isNextMissionPanelBeginKnown =
    BaseScriptEventData::AddKind<NextMissionPanelBegin>("NextMissionPanelBegin");
[[maybe_unused]] const bool isNextMissionPanelEndKnown =
    BaseScriptEventData::AddKind<NextMissionPanelEnd>("NextMissionPanelEnd");

}  // namespace
}  // namespace ScriptEventData
