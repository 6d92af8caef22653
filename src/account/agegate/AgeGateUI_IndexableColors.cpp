/*
 * Applies one colour of a list to all its targets, starting with _startIndex on Awake.
 */
#include "account/agegate/AgeGateUI_IndexableColors.h"

#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(AgeGateUI_IndexableColors);

void AgeGateUI_IndexableColors::Describe(Fields& field) {
    FIELDS(field, _startIndex, _colors, _targets, _shadowTargets);
}

void AgeGateUI_IndexableColors::SetColorIndex(int index) {
    // Repeating the current index costs nothing. Since _index begins at -1, the first valid index
    // does paint, even 0.
    if (index < 0 || index == _index || index >= int(_colors.size())) return;
    _index = index;
    for (const auto& target : _targets)
        if (target) target->color = _colors[size_t(index)];
    for (const auto& target : _shadowTargets)
        if (target) target->shadow = _colors[size_t(index)];
}
