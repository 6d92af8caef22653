/*
 * Finds the size of a PNG or JPEG in its head and unpacks it into RGBA pixels. A caller first asks
 * SizeOf, which refuses excessive sizes, and passes the result on to Read, which takes memory for
 * just that size and gives nothing if the decoder disagrees. ReadOrClear turns such a failure into
 * a clear picture.
 */
#include "engine/drawing/PictureFile.h"

#include <SDL_image.h>

#include <cstring>

#include "engine/Log.h"
#include "engine/drawing/PngRows.h"

namespace PictureFile {

namespace {

constexpr int LONGEST_SIDE = 16384;
// That is 67,108,864 pixels, or 256 MiB at four bytes each. Two sides of the greatest length would
// make four times as many, so both limits are needed.
constexpr int64_t MOST_PIXELS = 1 << 26;

bool IsPng(std::string_view bytes) { return bytes.starts_with("\x89PNG\r\n\x1a\n"); }

std::optional<std::vector<uint32_t>> ReadPng(std::string_view bytes, Size size) {
    std::vector<uint32_t> pixels;
    pixels.reserve(size_t(size.width) * size_t(size.height));
    const bool isWhole = ReadPngRows(bytes, size.width, size.height,
                                     [&](const uint32_t* row) { pixels.insert(pixels.end(), row, row + size.width); });
    // Rows read before the damage are thrown away with the rest.
    return isWhole ? std::optional(std::move(pixels)) : std::nullopt;
}

// Each scan of a JPEG goes over the whole picture again, and needs only some twenty bytes for it.
bool HasEndlessScans(std::string_view bytes) {
    constexpr int MOST_SCANS = 100;  // usual are up to ten
    int scans = 0;
    // Counts the marker that starts a scan wherever its two bytes stand, even by chance in other
    // data, which the wide limit leaves room for.
    for (size_t at = 0; (at = bytes.find("\xff\xda", at)) != bytes.npos; at += 2)
        if (++scans > MOST_SCANS) return true;
    return false;
}

std::optional<std::vector<uint32_t>> ReadJpeg(std::string_view bytes, Size size) {
    if (HasEndlessScans(bytes)) return std::nullopt;
    // SDL reads straight from these bytes without a copy, and the JPEG loader leaves the source
    // open, so it is closed here.
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    SDL_Surface* read = IMG_LoadJPG_RW(source);
    SDL_RWclose(source);
    // RGBA32 names the order of bytes in memory, whatever the processor's byte order.
    SDL_Surface* picture = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
    SDL_FreeSurface(read);
    std::optional<std::vector<uint32_t>> pixels;
    // The copy below relies on the size that was promised, so a picture of another size counts as
    // damaged.
    if (picture && picture->w == size.width && picture->h == size.height) {
        pixels.emplace(size_t(size.width) * size_t(size.height));
        // Copied row by row, as SDL may pad its rows to a longer pitch.
        for (int row = 0; row < size.height; ++row)
            std::memcpy(&(*pixels)[size_t(row) * size_t(size.width)],
                        static_cast<uint8_t*>(picture->pixels) + row * picture->pitch, size_t(size.width) * 4);
    }
    SDL_FreeSurface(picture);
    return pixels;
}

}  // namespace

std::optional<Size> SizeOf(std::string_view bytes) {
    auto number = [&](size_t at, size_t count) {
        int64_t value = 0;
        // The highest byte comes first: 1 and 0 make 256.
        for (size_t i = at; i < at + count; ++i) value = value << 8 | uint8_t(bytes[i]);
        return value;
    };
    auto checked = [](int64_t width, int64_t height) -> std::optional<Size> {
        if (width < 1 || height < 1 || width > LONGEST_SIDE || height > LONGEST_SIDE || width * height > MOST_PIXELS)
            return std::nullopt;
        return Size{int(width), int(height)};
    };
    if (IsPng(bytes) && bytes.size() >= 24) return checked(number(16, 4), number(20, 4));
    if (!bytes.starts_with("\xff\xd8")) return std::nullopt;
    // Walks the JPEG's segments up to the frame header. Nine bytes must be left, as the header's
    // height and width lie 5 to 8 bytes after the start of its marker.
    for (size_t at = 2; at + 9 <= bytes.size() && bytes[at] == '\xff';) {
        const int marker = uint8_t(bytes[at + 1]);
        const bool hasLength = marker == 0xc4 || marker == 0xcc || marker == 0xdb || marker == 0xdd ||
                               (marker >= 0xe0 && marker <= 0xef) || marker == 0xfe;
        const bool isFrame = marker >= 0xc0 && marker <= 0xcf && marker != 0xc8 && !hasLength;
        if (isFrame) return checked(number(at + 7, 2), number(at + 5, 2));
        if (!hasLength && marker != 0xff) return std::nullopt;  // or the decoder would find another frame than this
        // The length counts its own two bytes but not the marker: 16 moves on by 18. A filling
        // 0xff moves on by one, so each round gets further and the loop ends.
        at += hasLength ? 2 + size_t(number(at + 2, 2)) : 1;
    }
    return std::nullopt;
}

std::optional<std::vector<uint32_t>> Read(std::string_view bytes, Size size) {
    return IsPng(bytes) ? ReadPng(bytes, size) : ReadJpeg(bytes, size);
}

std::vector<uint32_t> ReadOrClear(const std::string& name, std::string_view bytes, Size size) {
    if (auto pixels = Read(bytes, size)) return std::move(*pixels);
    Log::Error("the picture " + name + " is damaged");
    // Zeros are transparent black, so the caller gets the full number of pixels in any case.
    return std::vector<uint32_t>(size_t(size.width) * size_t(size.height));
}

}  // namespace PictureFile
