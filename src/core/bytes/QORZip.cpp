/*
 * Packs and unpacks a checked slice of bytes with BZip2; a bad slice throws, while damaged data
 * only gives none and a line in the log.
 */
#include "core/bytes/QORZip.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/files/Compression.h"

static std::string_view SliceToZip(std::string_view bytes, std::size_t offset, std::size_t size) {
    // An offset beyond the end already throws in substr; too large a size is only shortened there,
    // hence the check.
    const std::string_view slice = bytes.substr(offset, size);
    if (slice.size() < size) throw std::out_of_range("The slice reaches beyond the bytes");
    return slice;
}

std::string QORZip::Compress(std::string_view bytes, std::size_t offset, std::size_t size) {
    constexpr std::size_t LARGEST_BLOCK_SIZE = 9;
    // Small slices ask for smaller blocks: 3 bytes for 3, 9 bytes or more for 9.
    return Compression::ToBZip2(SliceToZip(bytes, offset, size), int(std::min(size, LARGEST_BLOCK_SIZE)));
}

std::optional<std::string> QORZip::Decompress(std::string_view packed, std::size_t offset, std::size_t size) {
    auto bytes = Compression::FromBZip2(SliceToZip(packed, offset, size));
    if (!bytes) Log::Info("The BZip2 stream is cut or damaged");
    return bytes;
}
