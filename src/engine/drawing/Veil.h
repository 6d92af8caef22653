#pragma once

#include "engine/drawing/DrawList.h"
#include "engine/drawing/Renderer.h"

// Draws nothing. It stands behind what moves all over the picture, such as snow: the window then keeps what lies behind
// it, and in each frame only paints what comes after it. Not on a canvas.
class Veil : public Renderer {
public:
    void Draw(DrawList& list) override { list.StartVeil(); }
};
