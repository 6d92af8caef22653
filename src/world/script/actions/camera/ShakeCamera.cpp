#include "engine/motion/Tween.h"
#include "world/camera/WorldCameraController.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Shakes the view, less and less, and leaves it where it was.
class ShakeCamera : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _duration = Convert(inArg, "Duration", 0.f);
        _strength = Convert(inArg, "Strength", 1.f);
        _randomness = Convert(inArg, "Randomness", 90.f);
        _vibrato = Convert(inArg, "Vibrato", 10);
    }
    std::vector<std::string> GetParams() const override { return {"Duration", "Strength", "Randomness", "Vibrato"}; }

    void Play() override {
        Tween::ShakePosition(*StoryMap::Camera().transform, _duration, {_strength, _strength, 0}, _vibrato, _randomness)
            .OnComplete(Completion());
    }
    void Update(float inDeltaTime) override {
        if (_deadline.HasPassed(inDeltaTime, _duration)) OnComplete();
    }
    void Skip() override { OnComplete(); }

private:
    float _duration = 0, _strength = 0;  // seconds; world units
    float _randomness = 0;               // degrees
    int _vibrato = 0;
    StoryMap::Deadline _deadline;
};

[[maybe_unused]] const bool isShakeCameraKnown = BaseScriptEventData::AddKind<ShakeCamera>("ShakeCamera");

}  // namespace
}  // namespace ScriptEventData
