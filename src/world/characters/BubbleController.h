#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/objects/Object.h"
#include "engine/values/EnumNames.h"
#include "engine/values/OrderedMap.h"

class BaseBubbleUI;
class CharacterBubbleUI;
class CharacterInteractionbubbleUI;
class WorldObjectBubbleUI;

// Keeps the bubbles over the characters and objects of the world map. A callback runs when its bubble has closed, or
// at once when there can be no such bubble; the result is null then.
class BubbleController : public Object {
public:
    enum class ECharacterBubbleType { Speech, Thought, Emotion };
    enum class ECharacterBubbleCountType { All, Unique };
    using Callback = std::function<void()>;

    // Takes the place of the character's last one, and stays until it is closed when it has no duration. The text of
    // an emotion is the number of its picture. Unique gives null, without calling back, while anybody has a bubble.
    Ref<CharacterBubbleUI> ShowCharacterBubble(Callback callback, const std::string& characterId,
                                               ECharacterBubbleType type, ECharacterBubbleCountType countType,
                                               const std::string& text, float duration);
    void CloseCharacterBubble(std::string_view characterId);
    void RemoveAllCharacterBubbles();  // without their callbacks

    // A character's face over an object; there is one at a time.
    Ref<CharacterInteractionbubbleUI> ShowCharacterInteractionBubble(Callback callback, const std::string& characterId,
                                                                     const std::string& objectId);
    void CloseCharacterInteractionBubble(std::string_view characterId, bool force);

    // The clock over the structure of a mission that takes time. One that is open already keeps its own callback.
    Ref<WorldObjectBubbleUI> ShowWorldObjectBubble(Callback callback, const std::string& missionId);
    void CloseObjectBubble(std::string_view missionId);
    void SetObjectBubbleEnable(bool enable);  // those that are open now

    void Clear();  // the bubbles themselves go with the map

private:
    using Bubbles = OrderedMap<std::string, Ref<BaseBubbleUI>>;

    template <class Bubble> static Ref<Bubble> Create(std::string_view templateName);
    // Gives what the bubble must call when it has closed.
    Callback Register(Bubbles& bubbles, const std::string& id, Ref<BaseBubbleUI> bubble, Callback callback);

    Bubbles _characterbubbleDic, _characterInteractionBubbleDic;  // by character
    Bubbles _objectBubbleDic;                                     // by mission
};

constexpr EnumNames NamesOf(BubbleController::ECharacterBubbleType) {
    return MembersOf<BubbleController::ECharacterBubbleType>();
}

constexpr EnumNames NamesOf(BubbleController::ECharacterBubbleCountType) {
    return MembersOf<BubbleController::ECharacterBubbleCountType>();
}
