#pragma once

#include "engine/Renderer.h"
#include "engine/Sprite.h"

// Draws a sprite at its object, with the sprite's pivot there.
class SpriteRenderer : public Renderer {
public:
    enum class EMode { SIMPLE, SLICED, TILED };

    Ref<Sprite> sprite;                  // none draws nothing
    EMode mode = EMode::SIMPLE;
    Vector2 size;                        // in units, for sliced and tiled ones
    bool flipX = false, flipY = false;

    void Draw(DrawList& list) override;
    void Describe(Fields& field) override;
};
