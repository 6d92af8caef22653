#include "engine/motion/Ease.h"
#include "world/camera/WorldCameraController.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// ZoomScale 0 is the nearest view and 1 the widest.
class CameraZoom : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _duration = Convert(inArg, "Duration", 0.f);
        _zoomScale = Convert(inArg, "ZoomScale", 0.5f);
        _ease = Convert(inArg, "Ease", EEase::OUT_SINE);
    }
    std::vector<std::string> GetParams() const override { return {"Duration", "ZoomScale", "Ease"}; }

    void Play() override { StoryMap::Camera().DoZoom(_duration, _zoomScale, _ease, Completion()); }
    void Skip() override { StoryMap::Camera().DoZoom(0, _zoomScale, _ease, Completion()); }

private:
    float _duration = 0, _zoomScale = 0;
    EEase _ease{};
};

[[maybe_unused]] const bool isCameraZoomKnown = BaseScriptEventData::AddKind<CameraZoom>("CameraZoom");

}  // namespace
}  // namespace ScriptEventData
