#pragma once

#include <memory>
#include <string_view>

#include "engine/drawing/Texture.h"

// The picture of a sprite that nobody has drawn yet: a flat tile with its name on it, in a colour of its own.
class StandInPicture {
public:
    static constexpr int SIDE = 132, PIXELS_PER_UNIT = 2;  // as large as a block of the board

    static std::shared_ptr<Texture::Image> Draw(std::string_view name);
};
