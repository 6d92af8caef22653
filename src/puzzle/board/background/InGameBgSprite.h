#pragma once

#include "engine/Math.h"
#include "engine/drawing/Sprite.h"

// One picture of the stage's background. Whoever placed it may change it; that shows at the next painting.
struct InGameBgSprite {
    Ref<Sprite> picture;
    Vector2 pos, offset;           // of its centre, in the world
    float scaleX = 1, scaleY = 1;  // negative mirrors
    float rotation = 0;            // degrees, clockwise
    Color color;
    float depth = 0;                         // the larger lies in front
    float progressLeft = 1, progressUp = 1;  // the share of the picture that is shown, stretched over the whole sprite
    bool enabled = true;

    void SetScale(float scale) { scaleX = scaleY = scale; }
};
