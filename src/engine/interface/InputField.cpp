#include "engine/interface/InputField.h"

#include <algorithm>
#include <cmath>

#include "engine/Guard.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/ControlEvents.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(InputField);

// A character beyond the usual ones takes two units, which stay together.
static bool IsFirstHalf(char16_t unit) { return unit >= 0xD800 && unit < 0xDC00; }
static bool IsSecondHalf(char16_t unit) { return unit >= 0xDC00 && unit < 0xE000; }

// A single line that grows too long is written smaller.
void InputField::Awake() {
    if (label) {
        label->isRich = false;
        label->wraps = hasManyLines;
        if (!hasManyLines && !std::exchange(label->fits, true)) label->largestSize = label->fontSize;
    }
    Show();
}

void InputField::OnDisable() {
    Selectable::OnDisable();
    if (IsFocused()) Pointers::Select(nullptr);
}

bool InputField::IsFocused() const { return Pointers::Selected() == gameObject; }

void InputField::SetText(std::string text) {
    std::u16string units = Text::ToUnits(text);
    if (limit > 0 && int(units.size()) > limit) {
        units.resize(size_t(limit));
        if (IsFirstHalf(units.back())) units.pop_back();
    }
    Change(std::move(units), _caret);
}

void InputField::SetCaret(int position) {
    _caret = std::clamp(position, 0, Text::Length(_text));
    Show();
}

void InputField::Change(std::u16string units, int caret) {
    _caret = std::clamp(caret, 0, int(units.size()));
    std::string text = Text::FromUnits(units);
    const bool isNew = text != _text;
    _text = std::move(text);
    Show();
    if (const auto call = onChange; isNew && call) Guarded(*this, "writing", [&] { call(std::string(_text)); });
}

void InputField::TakeKeys() {
    if (!IsInteractable()) return;
    std::u16string units = Text::ToUnits(_text);
    size_t caret = size_t(_caret);
    const auto before = [&] {
        return caret > 1 && IsSecondHalf(units[caret - 1]) ? caret - 2 : std::max(caret, size_t(1)) - 1;
    };
    const auto after = [&] {
        return std::min(units.size(), caret + (caret < units.size() && IsFirstHalf(units[caret]) ? 2 : 1));
    };

    if (Input::KeyPressed(EKey::HOME)) caret = 0;
    if (Input::KeyPressed(EKey::END)) caret = units.size();
    if (Input::KeyPressed(EKey::LEFT)) caret = before();
    if (Input::KeyPressed(EKey::RIGHT)) caret = after();
    if (Input::KeyPressed(EKey::DELETE)) units.erase(caret, after() - caret);
    if (Input::KeyPressed(EKey::BACKSPACE)) {
        const size_t start = before();
        units.erase(start, caret - start);
        caret = start;
    }
    std::u16string typed = Text::ToUnits(Input::Typed());
    if (hasManyLines && Input::KeyPressed(EKey::ENTER)) typed += u'\n';
    if (limit > 0) typed.resize(std::min(typed.size(), size_t(std::max(0, limit - int(units.size())))));
    if (!typed.empty() && IsFirstHalf(typed.back())) typed.pop_back();
    units.insert(caret, typed);
    caret += typed.size();

    if (int(caret) != _caret || Text::FromUnits(units) != _text) Change(std::move(units), int(caret));
    else if (_composed != Input::Composed()) Show();
    ShowCaret();
}

void InputField::OnPointerClick(const PointerEvent& event) {
    if (label && IsInteractable()) SetCaret(label->PlaceAt(label->transform->LocalPoint(event.world)));
}

void InputField::OnSelect() {
    const auto canvas = gameObject->GetComponentInParent<Canvas>();
    const auto rect = GetComponent<RectTransform>();
    if (canvas && rect) {
        const Rect area = rect->WorldRect();
        const Vector2 corner = canvas->Root().WorldToScreen({area.x, area.y});
        const Vector2 size = canvas->Root().WorldToScreen({area.Right(), area.Top()}) - corner;
        Input::StartTyping({corner.x, corner.y, size.x, size.y});
    }
    SetCaret(Text::Length(_text));
}

void InputField::OnDeselect() {
    Input::StopTyping();
    Show();
    const auto call = onEnd;
    if (const auto listener = Listener())
        Guarded(*this, "the end of editing", [&] { listener->OnInputFieldEnd(*this); });
    if (call && IsAlive()) Guarded(*this, "the end of editing", [&] { call(std::string(_text)); });
}

void InputField::OnSubmit() {
    if (hasManyLines) return;
    const auto call = onSubmit;
    Pointers::Select(nullptr);
    if (call && IsAlive()) Guarded(*this, "the enter key", call);
}

void InputField::Show() {
    _composed = IsFocused() ? Input::Composed() : "";
    if (placeholder) placeholder->SetEnabled(_text.empty() && _composed.empty());
    if (!label) return;
    const std::string shown = isSecret ? Text::FromUnits(std::u16string(size_t(Text::Length(_text)), u'•')) : _text;
    label->SetText(Text::Cut(shown, 0, _caret) + _composed + Text::Cut(shown, _caret));
    _caretMoved = Time::real;
    ShowCaret();
}

void InputField::ShowCaret() {
    if (!label || (!IsFocused() && !_caretLine)) return;
    if (!_caretLine) {
        _caretLine = GameObject::Create("Caret", label->transform)->AddComponent<Image>();
        _caretLine->takesTouches = false;
        _caretLine->color = label->color;
    }
    _caretLine->SetEnabled(IsFocused() && std::fmod(Time::real - _caretMoved, 2 * BLINK) < BLINK);
    const Rect place = label->CaretAt(_caret + Text::Length(_composed));
    _caretLine->GetRect().SetSizeDelta({2, place.height});
    _caretLine->transform->SetLocalPosition(place.Center());
}

void InputField::Describe(Fields& field) {
    Selectable::Describe(field);
    FIELDS(field, label, placeholder, _text, limit, hasManyLines, isSecret);
}
