#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Object.h"

class Sprite;
class Texture;

// Gives pictures a shape: they keep their colours and take the alpha of a sprite with as many pixels.
namespace AlphaMask {

std::vector<std::uint32_t> PixelsOf(const Sprite& sprite);  // its own part of its sheet
Ref<Texture> TextureOf(const Sprite& sprite);               // a new one with these

// Changes nothing when the counts of pixels differ.
void Apply(const std::vector<std::uint32_t>& mask, Texture& picture);

}  // namespace AlphaMask
