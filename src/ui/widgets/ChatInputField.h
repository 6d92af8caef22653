#pragma once

#include "engine/interface/InputField.h"

// Starts empty each time the player turns to it.
class ChatInputField : public InputField {
public:
    void OnSelect() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnSubmit() override;
};
