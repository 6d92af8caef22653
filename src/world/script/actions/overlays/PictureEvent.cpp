/*
 * A script event that asks for a picture on the map and stays open until the message's callback
 * ends it. Parse fills the whole message, callback included, Play hands it to StoryMap, and Skip
 * publishes the hide message instead of completing by itself.
 */
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Shows a picture over the map until the player taps it away.
class PictureEvent : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _message.PictureName = Convert(inArg, "PictureName", "None");
        _message.BeginningAnimationName = Convert(inArg, "BeginningAnimationName", "ShowPop");
        _message.EndAnimationName = Convert(inArg, "EndAnimationName", "HidePop");
        // Spaces go before the split, so "A, B" gives "A" and "B". A list that is blank leaves
        // TouchAlerts as the message has it by default.
        const std::string alerts = Text::Replace(Convert(inArg, "TouchAlerts", ""), " ", "");
        if (!alerts.empty()) _message.TouchAlerts = Text::Split(alerts, ',');
        _message.DelayTime = Convert(inArg, "DelayTime", 0.f);
        _message.Type = Convert(inArg, "Type", "Image");
        // This is how the event ends, since neither Play nor Skip calls OnComplete.
        _message.Callback = Completion();
    }
    std::vector<std::string> GetParams() const override {
        return {"PictureName", "BeginningAnimationName", "EndAnimationName", "TouchAlerts", "DelayTime", "Type"};
    }

    void Play() override { StoryMap::Ask("a picture", _message); }
    void Skip() override { MessageBroker::Publish(MessageWorldMapUI::MessageHidePicture{}); }  // which calls back

private:
    MessageWorldMapUI::MessageShowPicture _message;
};

[[maybe_unused]] const bool isPictureEventKnown = BaseScriptEventData::AddKind<PictureEvent>("PictureEvent");

}  // namespace
}  // namespace ScriptEventData
