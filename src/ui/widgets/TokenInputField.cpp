#include "ui/widgets/TokenInputField.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"

COMPONENT(TokenInputField);

void TokenInputField::Awake() {
    InputField::Awake();
    onChange = [this](const std::string& text) { OnValudChanged(text); };
}

// What the player deletes stays deleted; the next letter groups all of it anew. The caret stays behind the same letter,
// or behind the dash that now follows it at the end.
void TokenInputField::OnValudChanged(const std::string& text) {
    if (text == _lastString) return;
    if (Text::Length(text) < Text::Length(_lastString)) {
        _lastString = text;
        return;
    }
    const std::u16string written = Text::ToUnits(text);
    std::u16string grouped;
    int letters = 0, caret = 0;
    for (int i = 0; i < int(written.size()); ++i) {
        if (written[size_t(i)] == TOKEN) continue;
        grouped += written[size_t(i)];
        if (i < Caret()) caret = int(grouped.size());
        const bool isFull = limit > 0 && int(grouped.size()) >= limit;
        if (++letters % GROUP == 0 && !isFull) grouped += TOKEN;
    }
    if (caret + 1 == int(grouped.size()) && grouped.back() == TOKEN) ++caret;

    _lastString = Text::FromUnits(grouped);  // the change below is no news
    SetText(_lastString);
    _lastString = GetText();
    SetCaret(caret);
}
