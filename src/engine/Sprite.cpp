#include "engine/Sprite.h"

#include "engine/Resources.h"

Ref<Sprite> Sprite::Create(Ref<Texture> texture, Rect pixels, Vector2 pivot, float pixelsPerUnit) {
    if (!texture) return nullptr;
    return Resources::Keep(MakeOwned<Sprite>(Picture{texture->GetImage(), pixels, pivot, pixelsPerUnit, {}}));
}
