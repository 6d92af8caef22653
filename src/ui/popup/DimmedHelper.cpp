#include "ui/popup/DimmedHelper.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(DimmedHelper);

void DimmedHelper::Describe(Fields& field) { FIELDS(field, _dimmedImage); }

void DimmedHelper::SetVisible(bool visible) {
    Tween::Kill(*_dimmedImage);
    _dimmedImage->SetVisible(visible);
    _dimmedImage->SetAlpha(0);
    if (visible) Tween::Fade(*_dimmedImage, DARKNESS, SECONDS).Ease(EEase::LINEAR);
}
