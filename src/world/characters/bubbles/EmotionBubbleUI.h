#pragma once

#include "world/characters/bubbles/CharacterBubbleUI.h"

// What a character feels, as a picture. Its text is the picture's number; content/art/map_bubbles.svg lists them.
class EmotionBubbleUI : public CharacterBubbleUI {
public:
    void Describe(Fields& field) override;

protected:
    void SetContent(const std::string& text) override;
    void Updater(Vector3 cameraPosition) override;

private:
    static constexpr float RAISE = 10;

    Ref<Image> _emotionBubble;
};
