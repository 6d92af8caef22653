#pragma once

#include <vector>

#include "engine/drawing/DrawList.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Texture.h"

// Draws triangles made by the game, with a colour for each corner. They are painted in the order of their
// indices, without a depth test.
class MeshRenderer : public Renderer {
public:
    using Corner = DrawList::Corner;  // its position is local to the object

    // More triangles over the same corners, with another material and so another texture.
    struct Part {
        std::vector<int> triangles;
        Ref<Material> material;
        Picture shown = {};  // keeps the pixels alive after the texture is unloaded
    };

    std::vector<Corner> corners;
    std::vector<int> triangles;
    Ref<Texture> texture;         // null shows the material's
    std::vector<Part> moreParts;  // drawn after the triangles, in order

    // Two triangles that show the sprite with its pivot at the offset, once the texture is the sprite's.
    void AddSprite(const Sprite& sprite, Vector2 offset);

    void Draw(DrawList& list) override;

private:
    Picture _shown;
};
