/*
 * Draws triangles over one shared list of corners, first with the renderer's own texture or its
 * material's, then part by part with other materials. The pictures shown are refreshed at each
 * Draw and kept in between, so that a destroyed texture goes on being shown.
 */
#include "engine/drawing/MeshRenderer.h"

#include "engine/drawing/Sprite.h"
#include "engine/drawing/TextureImage.h"
#include "engine/objects/ComponentClasses.h"

namespace {

COMPONENT(MeshRenderer);

void FollowTexture(Picture& shown, const Ref<Texture>& own, const Material* material) {
    // A destroyed texture of its own still counts as the choice: the material's doesn't step in,
    // and the picture shown stays as it was.
    const Ref<Texture>& texture = own || own.WasDestroyed() || !material ? own : material->texture;
    if (texture) shown = {texture->GetImage(), {0, 0, float(texture->Width()), float(texture->Height())}, {}, 1, {}};
    else if (!texture.WasDestroyed()) shown.Follow(material ? material->sprite : nullptr);
}

}  // namespace

void MeshRenderer::AddSprite(const Sprite& sprite, Vector2 offset) {
    const Rect area = sprite.Area(), &pixels = sprite.pixels;
    const int first = int(corners.size());
    for (const Vector2 at : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)})
        corners.push_back({{offset.x + area.x + area.width * at.x, offset.y + area.y + area.height * at.y, 0},
                           {(pixels.x + pixels.width * at.x) / float(sprite.image->width),
                            (pixels.y + pixels.height * at.y) / float(sprite.image->height)},
                           {}});
    // Both triangles share the diagonal from corner 0 to corner 2. With four corners there
    // already, the new indices are 4, 5, 6 and 4, 6, 7.
    for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
}

void MeshRenderer::Draw(DrawList& list) {
    FollowTexture(_shown, texture, material.Get());
    list.AddMesh(transform->ToWorld(), corners, triangles, _shown, color);
    for (Part& part : moreParts) {
        // A part has no texture of its own, so its material alone decides.
        FollowTexture(part.shown, nullptr, part.material.Get());
        list.SetMaterial(part.material.Get());
        list.AddMesh(transform->ToWorld(), corners, part.triangles, part.shown, color);
    }
}
