#include "account/agegate/AgeGateUI_InputField.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isAgeGateInputFieldKnown =
    ComponentClasses::Add<AgeGateUI_InputField>("AgeGateUI_InputField");

void AgeGateUI_InputField::OnSelect() {
    if (onStartEdit) onStartEdit();
    InputField::OnSelect();
}
