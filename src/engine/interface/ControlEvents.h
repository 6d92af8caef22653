#pragma once

class Button;
class Toggle;
class InputField;

// A screen hears of its own controls: clicks, switches, and the end of editing.
class IControlEvents {
public:
    virtual ~IControlEvents() = default;
    virtual void OnButtonEvent(Button& button) = 0;
    virtual void OnToggleEvent(Toggle& toggle) = 0;
    virtual void OnInputFieldEnd(InputField& field) = 0;
};
