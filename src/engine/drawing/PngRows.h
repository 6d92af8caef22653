#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

// Unpacks a PNG one row at a time, from above, so that only an interlaced one has to be in memory as a whole. Pixels
// are RGBA. False, perhaps after some rows, when the bytes are damaged, no PNG, or a picture of another size.
bool ReadPngRows(std::string_view bytes, int width, int height, const std::function<void(const uint32_t* row)>& take);
