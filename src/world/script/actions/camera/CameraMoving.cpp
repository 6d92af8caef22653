#include "engine/Isometric.h"
#include "engine/Log.h"
#include "engine/motion/Ease.h"
#include "engine/objects/IsoTransform.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Moves the view to a cell, a character or an object: in Duration seconds, else at a Speed, else at once.
class CameraMoving : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _indexGrid = Convert<Vector2>(inArg, "IndexGrid");
        _ease = Convert(inArg, "Ease", EEase::OUT_SINE);
        if (Contains(inArg, "Duration")) _duration = Convert(inArg, "Duration", 0.f);
        else _speed = Convert(inArg, "Speed", 0.f);
        _detailPosition = Convert<Vector2>(inArg, "DetailPosition");
        _targetName = Convert(inArg, "TargetName", "");
    }
    std::vector<std::string> GetParams() const override {
        return {"IndexGrid", "Ease", "Duration", "Speed", "DetailPosition", "TargetName"};
    }

    void Play() override {
        WorldCameraController& camera = StoryMap::Camera();
        camera.RemoveFollowingTargets();
        const Vector2 target = Target();
        const float seconds = _speed > 0 ? (target - Vector2(camera.CameraPosition())).Length() / _speed : _duration;
        camera.DoMove(seconds, target.x, target.y, _ease, Completion());
    }

    void Skip() override {
        const Vector2 target = Target();
        StoryMap::Camera().DoMove(0, target.x, target.y, _ease, Completion());
    }

private:
    Vector2 Target() const { return Vector2(Isometric::ToWorld(IsoTarget())) + _detailPosition; }

    // A cell off the map is fine: the camera stops at the edge.
    Vector3 IsoTarget() const {
        if (_targetName.empty())
            return ExtensionMethod::ConvertToIsoPosition(
                TileIndexer{Numbers::ToInt(_indexGrid.x), Numbers::ToInt(_indexGrid.y)});
        if (const auto actor = StoryMap::Map().CharacterManager()->GetCharacter(_targetName))
            return actor->isoTransform()->Position();
        if (const auto object = StoryMap::Objects().GetObject(_targetName)) return object->Position();
        if (const auto* record = StoryMap::RecordOf(_targetName))
            return ExtensionMethod::ConvertToIsoPosition(record->Index + record->DepthIndex);
        Log::Warning(Text::Format("the camera can't find {0}", _targetName));
        return {};
    }

    Vector2 _indexGrid, _detailPosition;
    EEase _ease{};
    float _duration = 0, _speed = 0;  // seconds; world units per second
    std::string _targetName;
};

[[maybe_unused]] const bool isCameraMovingKnown = BaseScriptEventData::AddKind<CameraMoving>("CameraMoving");

}  // namespace
}  // namespace ScriptEventData
