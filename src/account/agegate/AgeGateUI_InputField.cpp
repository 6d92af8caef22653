/*
 * Calls onStartEdit, if set, before the base class handles the selection.
 */
#include "account/agegate/AgeGateUI_InputField.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(AgeGateUI_InputField);

void AgeGateUI_InputField::OnSelect() {
    if (onStartEdit) onStartEdit();
    InputField::OnSelect();
}
