/*
 * Registers the four block classes and forwards their texts to the labels and input fields named
 * in Describe. A press on a plain button runs its listeners, while a press on a group button hands
 * its label to a single delegate.
 */
#include "tools/scenes/TestBlocks.h"

#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(ButtonBlock);
COMPONENT(GroupButtonBlock);
COMPONENT(InputFieldBlock);
COMPONENT(OutputText);

void ButtonBlock::Describe(Fields& field) { FIELDS(field, _textUI); }

std::string ButtonBlock::text() const { return _textUI->GetText(); }
void ButtonBlock::SetText(const std::string& text) { _textUI->SetText(text); }
void ButtonBlock::AddListener(std::function<void()> call) { _listeners.push_back(std::move(call)); }

void ButtonBlock::OnButtonEvent(Button&) {
    // Runs over a copy, so a call may add a listener without upsetting the loop; the new one waits
    // for the next press.
    for (const auto& call : std::vector(_listeners)) call();
}

void GroupButtonBlock::OnClick() {
    // Calling an empty std::function would throw.
    if (_delegate) _delegate(text());
}

void InputFieldBlock::Describe(Fields& field) { FIELDS(field, _text, _placeText); }

std::string InputFieldBlock::text() const { return _text->GetText(); }
void InputFieldBlock::SetText(const std::string& text) { _text->SetText(text); }
std::string InputFieldBlock::placeText() const { return _placeText->GetText(); }
void InputFieldBlock::SetPlaceText(const std::string& text) { _placeText->SetText(text); }

void OutputText::Describe(Fields& field) { FIELDS(field, _text); }
void OutputText::SetText(const std::string& text) { _text->SetText(text); }
