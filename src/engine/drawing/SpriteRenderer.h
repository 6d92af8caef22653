#pragma once

#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/values/EnumNames.h"

// Draws a sprite at its object, with the sprite's pivot there.
class SpriteRenderer : public Renderer {
public:
    enum class EMode { SIMPLE, SLICED, TILED };

    Ref<Sprite> sprite;  // null draws nothing
    EMode mode = EMode::SIMPLE;
    Vector2 size;  // in units, for sliced and tiled ones; the sprite's own when 0
    bool flipX = false, flipY = false;

    void Draw(DrawList& list) override;
    void Describe(Fields& field) override;

private:
    Picture _picture;  // what it shows, also after the sprite is gone
};

constexpr EnumNames NamesOf(SpriteRenderer::EMode) { return MembersOf<SpriteRenderer::EMode>(); }
