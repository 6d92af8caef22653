#include "stage/display/InGameRadialGaugeHead.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"

COMPONENT(InGameRadialGaugeHead);

void InGameRadialGaugeHead::Describe(Fields& field) { FIELDS(field, _image, _rootTransform); }

void InGameRadialGaugeHead::Init(Ref<Sprite> sprite) {
    if (sprite) _image->sprite = sprite;
}

void InGameRadialGaugeHead::Clear() {
    UpdatePosition(0);
    gameObject->SetActive(false);
}

void InGameRadialGaugeHead::UpdatePosition(float fill) {
    gameObject->SetActive(true);
    transform->SetLocalRotation(fill * 360);
    AdjustBarPosition(fill);
}

void InGameRadialGaugeHead::AdjustBarPosition(float fill) {
    constexpr float X_AT_QUARTERS[] = {-6, -5, 0, 5, 6}, Y = -6;
    const float quarters = std::clamp(fill, 0.f, 1.f) * 4;
    const int quarter = std::min(int(quarters), 3);
    const float x = std::lerp(X_AT_QUARTERS[quarter], X_AT_QUARTERS[quarter + 1], quarters - float(quarter));
    _rootTransform->SetAnchoredPosition({x, Y});
}
