#include "engine/CanvasScaler.h"

#include "engine/ComponentClasses.h"
#include "engine/Fields.h"

static const bool canvasScalerEntered = ComponentClasses::Add<CanvasScaler>("CanvasScaler");

void CanvasScaler::Describe(Fields& field) {
    field("reference", reference);
    field("match", match);
}
