#include "world/characters/bubbles/EmotionBubbleUI.h"

#include "core/ExtensionMethod.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/characters/CharacterObject.h"

COMPONENT(EmotionBubbleUI);

void EmotionBubbleUI::Describe(Fields& field) {
    BaseBubbleUI::Describe(field);
    FIELDS(field, _emotionBubble);
}

void EmotionBubbleUI::SetContent(const std::string& text) {
    SetPicture(*_emotionBubble, std::to_string(ExtensionMethod::IntValue(text)));
}

void EmotionBubbleUI::Updater(Vector3) {
    if (_character) SetPosition(_character->balloonPosition() + Vector2{0, RAISE});
}
