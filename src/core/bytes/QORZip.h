#pragma once

#include <optional>
#include <string>
#include <string_view>

// A slice of bytes as one BZip2 stream, and back. A slice that reaches beyond the bytes throws std::out_of_range.
namespace QORZip {

std::string Compress(std::string_view bytes, std::size_t offset, std::size_t size);
std::optional<std::string> Decompress(std::string_view packed, std::size_t offset, std::size_t size);  // none: damaged

}  // namespace QORZip
