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

    std::vector<Corner> corners;
    std::vector<int> triangles;
    Ref<Texture> texture;

    void Draw(DrawList& list) override;

private:
    std::shared_ptr<Texture::Image> _shown;  // also after the texture is gone
};
