#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/drawing/Camera.h"

// What cameras see at this moment, in a picture apart from the window. Pixels are RGBA, the lowest row first.
namespace Photograph {

// The later cameras draw over the earlier. All of them take part, also those that are switched off.
std::vector<uint32_t> Take(const std::vector<Ref<Camera>>& cameras, int width, int height);

std::string ToPng(const std::vector<uint32_t>& pixels, int width, int height);  // without alpha; on any thread

}  // namespace Photograph
