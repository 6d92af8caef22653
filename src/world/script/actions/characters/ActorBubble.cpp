#include <map>
#include <vector>

#include "core/ExtensionMethod.h"
#include "engine/Single.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "world/WorldMapManager.h"
#include "world/characters/BubbleController.h"
#include "world/characters/CharacterDirection.h"
#include "world/characters/CharacterObject.h"
#include "world/characters/bubbles/CharacterBubbleUI.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// By the remarks to choose from, the one that was made last
struct LastRemarks : std::map<std::string, std::string> {};

// Shows a bubble over a character, with one of the text keys of ContentsName, and waits until it has closed. Where
// there are several, none comes twice in a row.
class ActorBubble : public BaseScriptEventData, public I_HasActor {
public:
    void Parse(const ScriptValue& inArg) override {
        _type = Convert(inArg, "BubbleType", BubbleController::ECharacterBubbleType::Speech);
        _countType = Convert(inArg, "BubbleCountType", BubbleController::ECharacterBubbleCountType::All);
        _duration = Convert(inArg, "Duration", 0.f);
        ActorName = Convert(inArg, "ActorName", "");
        _choice = Convert(inArg, "ContentsName", "");
        auto keys = Text::Split(_choice, ',');
        const std::string& last = Single<LastRemarks>()[_choice];
        if (keys.size() > 1) std::erase(keys, last);
        _contentsName = keys.empty() ? last : keys[Random::Int(0, int(keys.size()))];
        _directNext = Convert(inArg, "DirectNext", false);
        _animationName = Convert(inArg, "AnimationName", "");
        _direction = Convert(inArg, "Direction", ECharacterDirection::NONE);
        _loopCount = Convert(inArg, "LoopCount", CharacterObject::ENDLESS);
        _destinationAnimationName = Convert(inArg, "DestinationAnimationName", "");
    }
    std::vector<std::string> GetParams() const override {
        return {"BubbleType", "BubbleCountType", "Duration",  "ActorName", "ContentsName",
                "DirectNext", "AnimationName",   "Direction", "LoopCount", "DestinationAnimationName"};
    }

    void Play() override {
        const auto actor = StoryMap::Actor(ActorName);
        if (actor && !ExtensionMethod::IsNullOrEmpty(_animationName)) Animate(actor);
        if (_contentsName == NO_BUBBLE) return OnComplete();

        Single<LastRemarks>()[_choice] = _contentsName;
        _bubbleUI = StoryMap::Map().BubbleManager()->ShowCharacterBubble(Completion(), ActorName, _type, _countType,
                                                                         Contents(), _duration);
        const bool closesByItself = _bubbleUI && _duration > 0;
        if (_directNext || !closesByItself) OnComplete();
    }

    // The map may sweep its bubbles away without a word.
    void Update(float) override {
        if (!_bubbleUI || !_bubbleUI->gameObject->IsActive()) OnComplete();
    }

    void Skip() override {
        if (_bubbleUI) _bubbleUI->ForceClose();
        OnComplete();
    }

private:
    static constexpr std::string_view NO_BUBBLE = "SKIP";

    // An emotion may be given as the bare number of its picture.
    std::string Contents() const {
        const bool isPicture =
            _type == BubbleController::ECharacterBubbleType::Emotion && Text::ParseInt(_contentsName);
        return isPicture ? _contentsName : ProjectExtensions::Locale(_contentsName);
    }

    // The animation may outlast the script.
    void Animate(Ref<CharacterObject> actor) const {
        const auto rest = [actor, name = _destinationAnimationName](bool) {
            if (actor && !ExtensionMethod::IsNullOrEmpty(name))
                actor->PlaySpineAnimationWithDirection(name, CharacterObject::ENDLESS, ECharacterDirection::NONE, {},
                                                       true);
        };
        actor->PlaySpineAnimationWithDirection(_animationName, _loopCount, _direction, rest, true);
    }

    BubbleController::ECharacterBubbleType _type{};
    BubbleController::ECharacterBubbleCountType _countType{};
    float _duration = 0;
    std::string _choice, _contentsName, _animationName, _destinationAnimationName;
    bool _directNext = false;
    ECharacterDirection _direction{};
    int _loopCount = 0;
    Ref<CharacterBubbleUI> _bubbleUI;
};

[[maybe_unused]] const bool isActorBubbleKnown = BaseScriptEventData::AddKind<ActorBubble>("ActorBubble");

}  // namespace
}  // namespace ScriptEventData
