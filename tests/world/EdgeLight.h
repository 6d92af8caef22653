#pragma once

#include "engine/drawing/Texture.h"

// How bright a picture of the window is at its left edge, where pages leave the map in sight: 0 to 255.
inline int EdgeLight(const Texture& picture) {
    int light = 0;
    for (int y = 0; y < picture.Height(); ++y) light += int(picture.Pixels()[size_t(y * picture.Width())] >> 8 & 255);
    return light / picture.Height();
}
