#include "events/taro/TaroCardShadow.h"

#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/taro/PopupTaro.h"

COMPONENT(TaroCardShadow);

void TaroCardShadow::Describe(Fields& field) { FIELDS(field, target, shadow); }

void TaroCardShadow::Awake() {
    maxPosition = PopupTaro::GetZoomPosition();
    positionRange = transform->LocalPosition() - maxPosition;
}

void TaroCardShadow::SetVisible(bool isVisible) { shadow->SetEnabled(isVisible); }

void TaroCardShadow::LateUpdate() {
    const Vector3 card = target->LocalPosition();
    if (card == std::exchange(_seen, card)) return;
    constexpr float DROP = 170;
    const float part = (card.z - maxPosition.z) / positionRange.z;  // 1 on the table, 0 at the nearest
    transform->SetLocalPosition({card.x, card.y - DROP * (1 - part), transform->LocalPosition().z});
    transform->SetLocalScale(2 * part * part);
    shadow->color = Color().WithAlpha(part * part);
}
