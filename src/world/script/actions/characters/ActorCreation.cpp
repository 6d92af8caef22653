#include <optional>

#include "world/WorldMapManager.h"
#include "world/characters/CharacterDirection.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Puts a character on a cell, whether it is on the map already or not.
class ActorCreation : public BaseScriptEventData, public I_HasActor {
public:
    void Parse(const ScriptValue& inArg) override {
        _indexGrid = Convert<Vector2>(inArg, "IndexGrid");
        ActorName = Convert(inArg, "ActorName", "");
        _animationName = Convert<std::optional<std::string>>(inArg, "AnimationName");
        _visible = Convert(inArg, "Visible", 1) != 0;
        _direction = Convert(inArg, "Direction", ECharacterDirection::BOTTOM_LEFT);
    }
    std::vector<std::string> GetParams() const override {
        return {"IndexGrid", "ActorName", "AnimationName", "Visible", "Direction"};
    }

    void Play() override { Create(_direction); }
    void Skip() override { Create(ECharacterDirection::NONE); }
    void Record(ScriptChanges& changes) const override { changes.PlaceActor(ActorName, _indexGrid); }

private:
    // The manager stops a character that is there, and always answers inside the call.
    void Create(ECharacterDirection direction) {
        const auto pose = [&](Ref<CharacterObject> actor) {
            if (!actor) return;
            if (!_animationName) _animationName = actor->GetRandomIdleAnimationName();
            actor->gameObject->SetActive(_visible);
            actor->Stop();
            actor->PlaySpineAnimationWithDirection(*_animationName, CharacterObject::ENDLESS, direction, {}, true);
        };
        StoryMap::Map().CharacterManager()->CreateCharacter(pose, ActorName, _indexGrid, true, true);
        OnComplete();
    }

    Vector2 _indexGrid;
    std::optional<std::string> _animationName;
    bool _visible = true;
    ECharacterDirection _direction{};
};

[[maybe_unused]] const bool isActorCreationKnown = BaseScriptEventData::AddKind<ActorCreation>("ActorCreation");

}  // namespace
}  // namespace ScriptEventData
