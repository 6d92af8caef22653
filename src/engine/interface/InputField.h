#pragma once

#include <functional>
#include <string>

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/Selectable.h"

// A line that the player writes. The caret and the limit count as players do on a phone: UTF-16 units.
class InputField : public Selectable, public ISelect, public ISubmit, public IPointerClick {
public:
    Ref<Label> label, placeholder;
    int limit = 0;  // 0 for none
    bool hasManyLines = false;
    bool isSecret = false;
    std::function<void(const std::string&)> onChange, onEnd;  // besides the screen's OnInputFieldEnd
    std::function<void()> onSubmit;                           // the enter key has ended a single line

    void SetText(std::string text);
    const std::string& GetText() const { return _text; }
    int Caret() const { return _caret; }
    void SetCaret(int position);
    bool IsFocused() const;

    void OnSelect() override;
    void OnDeselect() override;                               // the end of editing
    void OnSubmit() override;                                 // ends the editing of a single line
    void OnPointerClick(const PointerEvent& event) override;  // puts the caret there
    void Describe(Fields& field) override;

    void TakeKeys();  // for the frame loop, while it has the focus

protected:
    void Awake() override;
    void OnDisable() override;

private:
    static constexpr double BLINK = 0.5;  // seconds that the caret shows and hides

    void Change(std::u16string units, int caret);
    void Show();
    void ShowCaret();

    std::string _text;
    std::string _composed;  // letters still being put together, as they are shown
    int _caret = 0;
    Ref<Image> _caretLine;
    double _caretMoved = 0;  // the time of the caret's last move
};
