#pragma once

#include <functional>
#include <string>

#include "engine/Label.h"
#include "engine/Selectable.h"

// A line that the player writes. The caret and the limit count as players do on a phone: UTF-16 units.
class InputField : public Selectable, public ISelect, public IPointerClick {
public:
    Ref<Label> label, placeholder;
    int limit = 0;                       // 0 for none
    bool hasManyLines = false;
    bool isSecret = false;
    std::function<void(const std::string&)> onChange, onEnd;     // besides the screen's OnInputFieldEnd

    void SetText(std::string text);
    const std::string& GetText() const { return _text; }
    int Caret() const { return _caret; }
    void SetCaret(int position);
    bool IsFocused() const;

    void OnSelect() override;
    void OnDeselect() override;          // the end of editing
    void OnPointerClick(const PointerEvent&) override;
    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    std::string _text;
    int _caret = 0;
};
