/*
 * Ties the scaler to the RectTransform of its object, adding one if needed, and clears that
 * pointer when it goes. Canvas::Fit reads reference and match.
 */
#include "engine/CanvasScaler.h"

#include "engine/ComponentClasses.h"
#include "engine/Fields.h"
#include "engine/RectTransform.h"

static const bool canvasScalerEntered = ComponentClasses::Add<CanvasScaler>("CanvasScaler");

CanvasScaler::CanvasScaler() { gameObject->GetOrAddComponent<RectTransform>()->_scaler = this; }

CanvasScaler::~CanvasScaler() {
    if (transform->_rect) transform->_rect->_scaler = nullptr;       // else that went first
}

void CanvasScaler::Describe(Fields& field) {
    field("reference", reference);
    field("match", match);
}
