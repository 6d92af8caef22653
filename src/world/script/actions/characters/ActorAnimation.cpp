#include <stdexcept>

#include "core/ExtensionMethod.h"
#include "engine/values/Text.h"
#include "world/characters/CharacterDirection.h"
#include "world/characters/CharacterObject.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Plays an animation of a character, or several in turn: Animations = "wave1:2:LEFT,idle1:-1:NONE". Only those with a
// number of loops are waited for.
class ActorAnimation : public BaseScriptEventData, public I_HasActor {
public:
    void Parse(const ScriptValue& inArg) override {
        ActorName = Convert(inArg, "ActorName", "");
        _directNext = Convert(inArg, "DirectNext", false);
        _animationInfos = {{Convert(inArg, "AnimationName", ""), Convert(inArg, "LoopCount", CharacterObject::ENDLESS),
                            Convert(inArg, "Direction", ECharacterDirection::NONE)}};

        const std::string sequence = Convert(inArg, "Animations", "");
        if (sequence.empty()) return;
        _animationInfos.clear();
        for (const std::string& entry : Text::Split(sequence, ',')) _animationInfos.push_back(ParseEntry(entry));
    }
    std::vector<std::string> GetParams() const override {
        return {"ActorName", "AnimationName", "LoopCount", "Direction", "DirectNext", "Animations"};
    }

    void Play() override {
        _actor = StoryMap::Actor(ActorName);
        if (!_actor) return OnComplete();
        _actor->Stop();
        PlayNext();
    }

    // A hidden character is not animated, so its animation would never end.
    void Update(float) override {
        if (_actor && _actor->IsEnable()) return;
        _animationIndex = _animationInfos.size();
        OnComplete();
    }

    void Skip() override {
        _animationIndex = _animationInfos.size();
        if (const auto actor = StoryMap::Actor(ActorName)) actor->Stop();
        OnComplete();
    }

private:
    struct AnimationInfo {
        std::string AnimationName;
        int LoopCount;
        ECharacterDirection Direction;
    };

    static AnimationInfo ParseEntry(const std::string& entry) {
        const auto parts = Text::Split(entry, ':');
        const auto direction = parts.size() < 3 ? std::nullopt : FindEnum<ECharacterDirection>(parts[2]);
        if (!direction) throw std::runtime_error("Animations: " + entry + " is not name:loops:DIRECTION");
        return {parts[0], ExtensionMethod::IntValue(parts[1]), *direction};
    }

    // An animation that is cut off counts as ended.
    void PlayNext() {
        while (_actor && _animationIndex < _animationInfos.size()) {
            const auto [name, loopCount, direction] = _animationInfos[_animationIndex++];
            const bool waits = !_directNext && loopCount > 0;
            CharacterObject::Callback onEnd;
            if (waits) onEnd = WhileThere(*this, [this](bool) { PlayNext(); });
            _actor->PlaySpineAnimationWithDirection(name, loopCount, direction, onEnd, true);
            if (waits) return;
        }
        OnComplete();
    }

    std::vector<AnimationInfo> _animationInfos;
    std::size_t _animationIndex = 0;  // of the next one
    bool _directNext = false;
    Ref<CharacterObject> _actor;
};

[[maybe_unused]] const bool isActorAnimationKnown = BaseScriptEventData::AddKind<ActorAnimation>("ActorAnimation");

}  // namespace
}  // namespace ScriptEventData
