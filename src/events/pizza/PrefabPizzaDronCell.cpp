/*
 * Draws one drone level with its load, and fades the shadow to half when the level is not the
 * player's.
 */
#include "events/pizza/PrefabPizzaDronCell.h"

#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/pizza/Pizza.h"

COMPONENT(PrefabPizzaDronCell);

void PrefabPizzaDronCell::Describe(Fields& field) {
    FIELDS(field, IMG_shadow, IMG_dron, IMG_pizza, IMG_waffle, RT_cursorPos, RT_pizzaPos, RT_wafflePos);
}

void PrefabPizzaDronCell::Init(int index, int pizzaCnt, int waffleCnt, bool isMine) {
    IMG_dron->sprite = EventHelper::Pizza::DronePicture(index);
    IMG_shadow->color = {1, 1, 1, isMine ? 1 : 0.5f};
    Fill(IMG_pizza, RT_pizzaPos, pizzaCnt);
    Fill(IMG_waffle, RT_wafflePos, waffleCnt);
}

// The picture itself is the first of its row: 3 adds two clones, 1 adds none and 0 hides it.
// Clones are added to what is there, so Init expects a fresh cell.
void PrefabPizzaDronCell::Fill(Ref<Image> picture, Ref<RectTransform> place, int count) {
    picture->gameObject->SetActive(count > 0);
    for (int i = 1; i < count; ++i) GameObject::Clone(*picture->gameObject, place->transform);
}
