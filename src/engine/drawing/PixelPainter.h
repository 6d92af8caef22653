#pragma once

#include <cstdint>
#include <span>

#include "engine/drawing/DrawList.h"

// Paints a draw list into memory where there is no OpenGL: filtered, and to a fraction of a pixel, as a graphics card
// does it. SDL's own triangles are rough there, and show the wrong part of a picture once they are large.
class PixelPainter {
public:
    struct Pixels {  // RGBA, rows from above
        uint32_t* data;
        int width, height;
    };

    // Without a texture, in the points' colours.
    static void Draw(Pixels target, const DrawList::PixelRect& clip, Pixels texture, Material::EBlend blend,
                     const DrawList::Point* points, std::span<const int> indices);
    // One picture over another of the same size. The layer's colours are premultiplied by its alpha.
    static void Lay(Pixels target, Pixels layer, const DrawList::PixelRect& clip);
};
