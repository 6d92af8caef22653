#include "engine/drawing/SpriteRenderer.h"

#include "engine/drawing/DrawList.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(SpriteRenderer);

void SpriteRenderer::Draw(DrawList& list) {
    _picture.Follow(sprite);
    if (!_picture) return;
    Matrix place = transform->ToWorld();
    if (flipX) place.right = -place.right;
    if (flipY) place.up = -place.up;
    if (mode == EMode::SIMPLE) return list.AddPicture(place, _picture, color);

    Vector2 shown = size == Vector2() ? _picture.Size() : size;
    Rect area{-_picture.pivot.x * shown.x, -_picture.pivot.y * shown.y, shown.x, shown.y};
    if (mode == EMode::SLICED) list.AddSliced(place, area, _picture, color);
    else list.AddTiled(place, area, _picture, color);
}

void SpriteRenderer::Describe(Fields& field) {
    Renderer::Describe(field);
    FIELDS(field, sprite, mode, size, flipX, flipY);
}
