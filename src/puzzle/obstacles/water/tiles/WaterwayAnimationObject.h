#pragma once

#include "puzzle/blocks/effects/AnimationObject.h"

class SpriteRenderer;

// The water of one cell while it rises or falls, and its ripples. All shapes share the same states: the tile gives
// the renderer the picture of its own.
class WaterwayAnimationObject : public AnimationObject {
public:
    const Ref<SpriteRenderer>& Renderer() const { return _renderer; }

    void Describe(Fields& field) override;

private:
    Ref<SpriteRenderer> _renderer;
};
