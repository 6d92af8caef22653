#pragma once

#include <vector>

#include "engine/Renderer.h"
#include "engine/Texture.h"

// Draws triangles made by the game, with a colour for each corner. They are painted in the order of their
// indices, without a depth test.
class MeshRenderer : public Renderer {
public:
    struct Corner {
        Vector3 position;                // local to the object
        Vector2 texture;                 // 0 to 1 from the texture's lower left corner
        Color color;
    };

    std::vector<Corner> corners;
    std::vector<int> triangles;
    Ref<Texture> texture;

    void Draw(DrawList& list) override;
};
