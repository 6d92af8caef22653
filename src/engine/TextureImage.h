#pragma once

#include <cstdint>
#include <vector>

#include "engine/Texture.h"

// The pixels of a texture, shared by all who show it.
struct Texture::Image {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;        // RGBA, the lowest row first
};
