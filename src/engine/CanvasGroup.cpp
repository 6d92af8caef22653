/*
 * Enters the class under its name for the content and lists the values that are described there.
 */
#include "engine/CanvasGroup.h"

#include "engine/ComponentClasses.h"
#include "engine/Fields.h"

static const bool canvasGroupEntered = ComponentClasses::Add<CanvasGroup>("CanvasGroup");

void CanvasGroup::Describe(Fields& field) {
    field("alpha", alpha);
    field("interactable", interactable);
    field("blocksTouches", blocksTouches);
}
