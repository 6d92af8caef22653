#pragma once

#include <vector>

#include "engine/DrawList.h"
#include "engine/Renderer.h"
#include "engine/Texture.h"

// Draws triangles made by the game, with a colour for each corner. They are painted in the order of their
// indices, without a depth test.
class MeshRenderer : public Renderer {
public:
    using Corner = DrawList::Corner;     // its position is local to the object

    std::vector<Corner> corners;
    std::vector<int> triangles;
    Ref<Texture> texture;

    void Draw(DrawList& list) override;

private:
    std::shared_ptr<Texture::Image> _shown;          // also after the texture is gone
};
