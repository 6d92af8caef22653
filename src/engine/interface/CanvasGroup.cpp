#include "engine/interface/CanvasGroup.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(CanvasGroup);

void CanvasGroup::Describe(Fields& field) { FIELDS(field, alpha, interactable, blocksTouches); }
