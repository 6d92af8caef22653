#include "ui/widgets/ChatInputField.h"

#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(ChatInputField);

void ChatInputField::OnSelect() {
    Log::Warning("OnSelect");
    InputField::OnSelect();
    SetText("");
}

void ChatInputField::OnPointerClick(const PointerEvent& event) {
    Log::Warning("OnPointerClick");
    InputField::OnPointerClick(event);
    SetText("");
}

void ChatInputField::OnSubmit() {
    InputField::OnSubmit();
    Log::Warning("OnSubmit " + gameObject->name);
}
