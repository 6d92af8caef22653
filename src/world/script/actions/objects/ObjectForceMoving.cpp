/*
 * Slides an object to a cell and waits until the move reports its end. Play finds the object by
 * name and keeps a reference, which Update and Skip then use. A name that finds nothing completes
 * at once, and an object that vanishes on the way ends the wait in Update.
 */
#include "world/TilePlaces.h"
#include "world/camera/WorldCameraController.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Slides an object to a cell. It is back in its place when the map is next built.
class ObjectForceMoving : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _indexGrid = Convert<Vector2>(inArg, "IndexGrid");
        _objectName = Convert(inArg, "ObjectName", "");
        _animationName = Convert(inArg, "AnimationName", "");
        _destinationAnimationName = Convert(inArg, "DestinationAnimationName", "Idle_1");
        _time = Convert(inArg, "Time", 0.f);
    }
    std::vector<std::string> GetParams() const override {
        return {"IndexGrid", "ObjectName", "AnimationName", "DestinationAnimationName", "Time"};
    }

    void Play() override {
        _object = StoryMap::Thing(_objectName);
        if (!_object) return OnComplete();
        _object->ForceMove(ExtensionMethod::ConvertToIsoPosition(_indexGrid), _animationName, _time, Completion());
    }

    // Another action may have removed it.
    void Update(float) override {
        if (!_object) OnComplete();
    }

    void Skip() override {
        // The camera lets go of its targets even when the object is missing or was never found.
        StoryMap::Camera().RemoveFollowingTargets();
        // Empty when the skip comes before Play or after the object was removed; then nothing is
        // moved.
        if (_object) {
            _object->SkipForceMove();
            // Set after the move has been cut short, so that this is the animation the object is
            // left with, on the layer it is on.
            _object->ChangeAnimation(_destinationAnimationName, _object->CurrentLayer(), 0.f);
        }
        OnComplete();
    }

private:
    Vector2 _indexGrid;
    std::string _objectName, _animationName;
    std::string _destinationAnimationName;  // only after a skip
    float _time = 0;
    Ref<WorldObject> _object;
};

[[maybe_unused]] const bool isObjectForceMovingKnown =
    BaseScriptEventData::AddKind<ObjectForceMoving>("ObjectForceMoving");

}  // namespace
}  // namespace ScriptEventData
