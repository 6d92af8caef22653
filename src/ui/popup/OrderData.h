#pragma once

#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"

class QorPopup;

// An effect within a popup's template that is drawn so many orders above the popup's canvas.
struct OrderData {
    int sortingOrder = 0;
    Ref<GameObject> TargetObject;

    void Apply(const QorPopup& popup) const;

    void Describe(Fields& field) { FIELDS(field, sortingOrder, TargetObject); }
};
