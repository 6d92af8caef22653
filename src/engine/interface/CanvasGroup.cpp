#include "engine/interface/CanvasGroup.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

static const bool canvasGroupEntered = ComponentClasses::Add<CanvasGroup>("CanvasGroup");

void CanvasGroup::Describe(Fields& field) {
    field("alpha", alpha);
    field("interactable", interactable);
    field("blocksTouches", blocksTouches);
}
