#include "engine/drawing/Sprite.h"

#include "engine/drawing/TextureImage.h"
#include "engine/files/Resources.h"

Ref<Texture> Sprite::GetTexture() const {
    if (!image->texture) return Resources::Keep(MakeOwned<Texture>(image));
    return image->texture;
}

Ref<Sprite> Sprite::Create(Ref<Texture> texture, Rect pixels, Vector2 pivot, float pixelsPerUnit) {
    if (!texture) return nullptr;
    return Resources::Keep(MakeOwned<Sprite>(Picture{texture->GetImage(), pixels, pivot, pixelsPerUnit, {}}));
}
