#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Unpacks the bytes of a PNG or JPEG file. Pixels are RGBA, the uppermost row first.
namespace PictureFile {

struct Size {
    int width, height;
};

// Read from the file's head, so that a picture that claims to be gigantic is never unpacked. None for another file.
std::optional<Size> SizeOf(std::string_view bytes);

std::optional<std::vector<uint32_t>> Read(std::string_view bytes, Size size);  // none for a damaged one
// A damaged one is clear, and the log tells its name.
std::vector<uint32_t> ReadOrClear(const std::string& name, std::string_view bytes, Size size);

}  // namespace PictureFile
