#pragma once

#include "world/characters/bubbles/BaseBubbleUI.h"

class CharacterObject;

// A bubble over a character's head.
class CharacterBubbleUI : public BaseBubbleUI {
public:
    void Show(std::function<void()> onClosed, Ref<CharacterObject> character, const std::string& text, float duration) {
        _character = character;
        SetContent(text);
        BaseBubbleUI::Show(std::move(onClosed), duration);
    }

protected:
    virtual void SetContent(const std::string& text) = 0;

    Ref<CharacterObject> _character;
};
