#include "engine/interface/CanvasScaler.h"

#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(CanvasScaler);

CanvasScaler::CanvasScaler() { gameObject->GetOrAddComponent<RectTransform>()->_scaler = this; }

CanvasScaler::~CanvasScaler() {
    if (transform->_rect) transform->_rect->_scaler = nullptr;  // else that went first
}

void CanvasScaler::Describe(Fields& field) { FIELDS(field, reference, match); }
