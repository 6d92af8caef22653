#pragma once

#include <optional>
#include <string_view>

#include "engine/Math.h"

// "#rgb", "#rgba", "#rrggbb" or "#rrggbbaa"; none for any other text.
std::optional<Color> ReadColorCode(std::string_view text);
