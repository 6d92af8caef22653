#include "world/characters/CharacterDirection.h"
#include "world/characters/CharacterObject.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Keeps a character out of idle and tap scripts, or lets it go. The cell, the facing and the animation are not played:
// they are how it stands when the map is next built.
class FixedActorStatus : public BaseScriptEventData, public I_HasActor {
public:
    void Parse(const ScriptValue& inArg) override {
        _indexGrid = Convert<Vector2>(inArg, "IndexGrid");
        ActorName = Convert(inArg, "ActorName", "");
        _fixed = Convert(inArg, "Fixed", 0) != 0;
        _direction = Convert(inArg, "Direction", ECharacterDirection::NONE);
        _animationName = Convert(inArg, "AnimationName", "idle1");
    }
    std::vector<std::string> GetParams() const override {
        return {"IndexGrid", "ActorName", "Fixed", "Direction", "AnimationName"};
    }

    void Play() override {
        if (const auto actor = StoryMap::Actor(ActorName)) actor->fixedStatus = _fixed;
        OnComplete();
    }
    void Skip() override { OnComplete(); }
    void Record(ScriptChanges& changes) const override {
        changes.FixActor(ActorName, _fixed, _indexGrid, _direction, _animationName);
    }

private:
    Vector2 _indexGrid;
    bool _fixed = false;
    ECharacterDirection _direction{};
    std::string _animationName;
};

[[maybe_unused]] const bool isFixedActorStatusKnown =
    BaseScriptEventData::AddKind<FixedActorStatus>("FixedActorStatus");

}  // namespace
}  // namespace ScriptEventData
