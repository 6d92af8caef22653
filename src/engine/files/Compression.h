#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

// Packed bytes. Unpacking gives none for damaged or cut bytes, and for a result above the limit: a small file from
// outside can't fill the memory.
namespace Compression {

inline constexpr std::size_t LIMIT = 256u << 20;

std::string ToGzip(std::string_view bytes);
std::optional<std::string> FromGzip(std::string_view packed, std::size_t limit = LIMIT);

std::string ToZlib(std::string_view bytes);
std::optional<std::string> FromZlib(std::string_view packed, std::size_t limit = LIMIT);

// The block size counts in units of 100,000 bytes; values outside 1 to 9 become the nearest.
std::string ToBZip2(std::string_view bytes, int blockSize = 9);
std::optional<std::string> FromBZip2(std::string_view packed, std::size_t limit = LIMIT);

}  // namespace Compression
