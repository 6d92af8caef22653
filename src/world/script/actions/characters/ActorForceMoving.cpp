#include <optional>

#include "engine/motion/Skeleton.h"
#include "world/TilePlaces.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterDirection.h"
#include "world/characters/CharacterObject.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Slides a character straight to a cell, through whatever is in the way. It takes half of Time.
class ActorForceMoving : public BaseScriptEventData, public I_HasActor {
public:
    void Parse(const ScriptValue& inArg) override {
        _indexGrid = Convert<Vector2>(inArg, "IndexGrid");
        ActorName = Convert(inArg, "ActorName", "");
        _animationName = Convert(inArg, "AnimationName", "");
        _destinationAnimationName = Convert<std::optional<std::string>>(inArg, "DestinationAnimationName");
        _time = Convert(inArg, "Time", 0.f) / 2;
        _destinationDirection = Convert(inArg, "DestinationDirection", ECharacterDirection::BOTTOM_LEFT);
    }
    std::vector<std::string> GetParams() const override {
        return {"IndexGrid", "ActorName", "AnimationName", "DestinationAnimationName", "Time", "DestinationDirection"};
    }

    void Play() override {
        _actor = StoryMap::Actor(ActorName);
        if (!_actor) return OnComplete();
        _actor->ForceMove(ExtensionMethod::ConvertToIsoPosition(_indexGrid), _animationName, _time,
                          WhileThere(*this, [this] { Arrive(); }));
    }

    void Update(float) override {
        if (!_actor) OnComplete();
    }

    void Skip() override {
        StoryMap::Camera().RemoveFollowingTargets();
        if (_actor) _actor->SkipForceMove();  // which arrives
        OnComplete();
    }

private:
    void Arrive() {
        _actor->CharacterSpine()->timeScale = 1;  // the slide has set its own pace
        _actor->PlaySpineAnimationWithDirection(
            _destinationAnimationName.value_or(_actor->GetRandomIdleAnimationName()), CharacterObject::ENDLESS,
            _destinationDirection, {}, true);
        OnComplete();
    }

    Vector2 _indexGrid;
    std::string _animationName;
    std::optional<std::string> _destinationAnimationName;
    float _time = 0;
    ECharacterDirection _destinationDirection{};
    Ref<CharacterObject> _actor;
};

[[maybe_unused]] const bool isActorForceMovingKnown =
    BaseScriptEventData::AddKind<ActorForceMoving>("ActorForceMoving");

}  // namespace
}  // namespace ScriptEventData
