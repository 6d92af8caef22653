#include <optional>
#include <stdexcept>
#include <utility>

#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterDirection.h"
#include "world/characters/CharacterObject.h"
#include "world/map/BaseMapObjectData.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Walks a character along cells ("30,28-34,28"), or to where visitors stand at an object. With CameraFollowing it also
// waits for the camera to catch up.
class ActorMoving : public BaseScriptEventData, public I_HasActor {
public:
    void Parse(const ScriptValue& inArg) override {
        _destinationObjectName = Convert(inArg, "DestinationObjectName", "");
        if (_destinationObjectName.empty())
            for (const std::string& cell : Text::Split(Convert(inArg, "IndexGrid", "0,0"), '-'))
                _indexGrid.push_back(ParseWaypoint(cell));
        ActorName = Convert(inArg, "ActorName", "");
        _animationName = Convert(inArg, "AnimationName", "");
        _destinationAnimationName = Convert<std::optional<std::string>>(inArg, "DestinationAnimationName");
        _speed = Convert(inArg, "Speed", 0.f);
        _cameraFollowing = Convert(inArg, "CameraFollowing", 0) != 0;
        _destinationDirection = Convert(inArg, "DestinationDirection", ECharacterDirection::BOTTOM_LEFT);
    }
    std::vector<std::string> GetParams() const override {
        return {"DestinationObjectName",    "IndexGrid", "ActorName",       "AnimationName",
                "DestinationAnimationName", "Speed",     "CameraFollowing", "DestinationDirection"};
    }

    void Play() override {
        _actor = StoryMap::Actor(ActorName);
        if (!_actor) return OnComplete();
        if (_cameraFollowing) StoryMap::Camera().AddFollowingTarget(_actor->gameObject);
        _isFollowed = _cameraFollowing;

        if (!_destinationObjectName.empty()) _indexGrid = {StandingCell()};
        std::vector<Vector3> way;
        for (const Vector2 cell : _indexGrid) way.push_back(ExtensionMethod::ConvertToIsoPosition(cell));
        _actor->FindPathAndMoveTo(way, _animationName, 0, _speed, {}, WhileThere(*this, [this](bool) { Arrive(); }));
    }

    void Update(float) override {
        const Vector3 cameraPosition = CameraUtil::MainPosition();
        const bool hasCameraSettled =
            (cameraPosition - std::exchange(_prevCameraPos, cameraPosition)).Length() < SETTLED_DISTANCE;
        if (_actor && !(_movingComplete && hasCameraSettled)) return;
        Destroy();
        OnComplete();
    }

    void Skip() override {
        _isFollowed = false;
        StoryMap::Camera().RemoveFollowingTargets();
        if (_actor) {
            _actor->SkipPath();
            const Vector3 place = _actor->transform->Position();
            StoryMap::Camera().SetCameraPosition(place.x, place.y);
            Pose(ECharacterDirection::NONE);
        }
        OnComplete();
    }

    // A script that is stopped in mid-walk must not leave the camera tied to the character.
    ELeftover Leftover() const override { return ELeftover::FOLLOWING_CAMERA; }
    void Destroy() override {
        const auto camera = WorldCameraController::Instance();
        if (std::exchange(_isFollowed, false) && camera) camera->RemoveFollowingTargets();
    }

private:
    static constexpr float SETTLED_DISTANCE = 1;  // world units in a frame

    static Vector2 ParseWaypoint(const std::string& cell) {
        const auto parts = Text::Split(cell, ',');
        if (parts.size() < 2) throw std::runtime_error("IndexGrid: \"" + cell + "\" is not x,y");
        return {ExtensionMethod::FloatValue(parts[0]), ExtensionMethod::FloatValue(parts[1])};
    }

    Vector2 StandingCell() const {
        const BaseMapObjectData* record = StoryMap::RecordOf(_destinationObjectName);
        if (record && record->Interactable) return record->DestPosition;
        Log::Error(Text::Format("{0} can't walk to {1}: the map has no such thing with a tap", ActorName,
                                _destinationObjectName));
        return {};
    }

    // Also when the walk was cancelled, or found no way.
    void Arrive() {
        Pose(_destinationDirection);
        if (_cameraFollowing) _movingComplete = true;
        else OnComplete();
    }

    void Pose(ECharacterDirection direction) {
        if (_actor && _destinationAnimationName)
            _actor->PlaySpineAnimationWithDirection(*_destinationAnimationName, CharacterObject::ENDLESS, direction, {},
                                                    true);
    }

    std::string _destinationObjectName, _animationName;
    std::vector<Vector2> _indexGrid;
    std::optional<std::string> _destinationAnimationName;
    float _speed = 0;
    bool _cameraFollowing = false;
    ECharacterDirection _destinationDirection{};

    Ref<CharacterObject> _actor;
    bool _movingComplete = false, _isFollowed = false;
    Vector3 _prevCameraPos;
};

[[maybe_unused]] const bool isActorMovingKnown = BaseScriptEventData::AddKind<ActorMoving>("ActorMoving");

}  // namespace
}  // namespace ScriptEventData
