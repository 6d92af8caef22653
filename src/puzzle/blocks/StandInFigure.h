#pragma once

#include <string_view>

#include "engine/templates/Template.h"

// Blocks and effects that nobody has drawn yet still have to work: they show their name on a flat tile, and their
// animations last half a second.
namespace StandInFigure {

Ref<Template> LoadOrMake(std::string_view path, std::string_view className);

}
