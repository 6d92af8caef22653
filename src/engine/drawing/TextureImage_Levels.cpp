#include <algorithm>
#include <utility>

#include "engine/drawing/PictureFile.h"
#include "engine/drawing/PngRows.h"
#include "engine/drawing/TextureImage.h"

// The smaller copies of an image, and the colours in which the device draws them

namespace {

constexpr uint32_t AlphaOf(uint32_t pixel) { return pixel >> 24; }

// The sum of some pixels, weighted by how much of each is seen.
struct ColorSum {
    uint32_t red = 0, green = 0, blue = 0, alpha = 0;

    void Add(uint32_t pixel) {
        uint32_t weight = AlphaOf(pixel);
        red += (pixel & 255) * weight, green += (pixel >> 8 & 255) * weight, blue += (pixel >> 16 & 255) * weight;
        alpha += weight;
    }
    uint32_t WithAlpha(uint32_t value) const {
        if (!alpha) return 0;
        uint32_t half = alpha / 2;
        return (red + half) / alpha | (green + half) / alpha << 8 | (blue + half) / alpha << 16 | value << 24;
    }
};

// Nearly all pixels of a sheet are clear or solid, and need no weights. So whole runs of them are looked at together.
constexpr int RUN = 8;

uint32_t AnyBitOf(const uint32_t* pixels, int count) {
    uint32_t any = 0;
    for (int i = 0; i < count; ++i) any |= pixels[i];
    return any;
}

uint32_t CommonBitsOf(const uint32_t* pixels, int count) {
    uint32_t common = ~0u;
    for (int i = 0; i < count; ++i) common &= pixels[i];
    return common;
}

uint32_t AverageOfSolid(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
    constexpr uint32_t EVERY_OTHER = 0x00ff00ff, ROUNDING = 0x00020002;
    const auto twoParts = [&](int shift) {
        const uint32_t sum = (a >> shift & EVERY_OTHER) + (b >> shift & EVERY_OTHER) + (c >> shift & EVERY_OTHER) +
                             (d >> shift & EVERY_OTHER);
        return ((sum + ROUNDING) >> 2 & EVERY_OTHER) << shift;
    };
    return twoParts(0) | twoParts(8);
}

uint32_t Average(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
    if (AlphaOf(a | b | c | d) == 0) return 0;
    if (AlphaOf(a & b & c & d) == 255) return AverageOfSolid(a, b, c, d);
    ColorSum sum;
    for (uint32_t pixel : {a, b, c, d}) sum.Add(pixel);
    return sum.WithAlpha((sum.alpha + 2) / 4);
}

void HalveSolidRun(uint32_t* row, const uint32_t* above, const uint32_t* below) {
    for (int i = 0; i < RUN; ++i)
        row[i] = AverageOfSolid(above[2 * i], above[2 * i + 1], below[2 * i], below[2 * i + 1]);
}

void AddHalvedRow(std::vector<uint32_t>& half, const uint32_t* above, const uint32_t* below, int width) {
    const int count = std::max(width / 2, 1), next = width > 1;
    half.resize(half.size() + size_t(count));
    uint32_t* row = &half[half.size() - size_t(count)];  // clear
    int x = 0;
    const auto halveUpTo = [&](int end) {
        for (; x < end; ++x) row[x] = Average(above[2 * x], above[2 * x + next], below[2 * x], below[2 * x + next]);
    };
    while (x + RUN <= count) {
        const uint32_t *upper = above + 2 * x, *lower = below + 2 * x;
        if (AlphaOf(CommonBitsOf(upper, 2 * RUN) & CommonBitsOf(lower, 2 * RUN)) == 255) {
            HalveSolidRun(row + x, upper, lower);
        } else if (AlphaOf(AnyBitOf(upper, 2 * RUN) | AnyBitOf(lower, 2 * RUN)) > 0) {
            halveUpTo(x + RUN);
            continue;
        }
        x += RUN;
    }
    halveUpTo(count);
}

std::vector<uint32_t> Halved(const std::vector<uint32_t>& pixels, int& width, int& height) {
    int halfWidth = std::max(width / 2, 1), halfHeight = std::max(height / 2, 1);
    std::vector<uint32_t> half;
    half.reserve(size_t(halfWidth) * size_t(halfHeight));
    for (int y = 0; y < halfHeight; ++y)
        AddHalvedRow(half, &pixels[size_t(2 * y) * size_t(width)],
                     &pixels[size_t(std::min(2 * y + 1, height - 1)) * size_t(width)], width);
    width = halfWidth, height = halfHeight;
    return half;
}

// Halved as it is unpacked, a sheet needs a quarter of the memory at every moment. None for what is no whole PNG.
std::optional<std::vector<uint32_t>> ReadHalvedPng(std::string_view bytes, int width, int height) {
    std::vector<uint32_t> pixels, above;
    pixels.reserve(size_t(width) * size_t(height) / 4);
    const bool isWhole = ReadPngRows(bytes, width, height, [&](const uint32_t* row) {
        if (above.empty()) return above.assign(row, row + width);
        AddHalvedRow(pixels, above.data(), row, width);
        above.clear();
    });
    return isWhole ? std::optional(std::move(pixels)) : std::nullopt;
}

// Gives clear pixels the colour of their neighbours: filtering mixes them in at the edges, which would be dark.
void ColorClearPixels(std::vector<uint32_t>& pixels, int width, int height) {
    for (int y = 0; y < height; ++y) {
        uint32_t* row = &pixels[size_t(y) * size_t(width)];
        const uint32_t* below = y > 0 ? row - width : row;
        const uint32_t* above = y + 1 < height ? row + width : row;
        int x = 0;
        const auto colorUpTo = [&](int end) {
            for (; x < end; ++x) {
                if (AlphaOf(row[x])) continue;
                const int left = std::max(x - 1, 0), right = std::min(x + 1, width - 1);
                if (!AlphaOf(row[left] | row[right] | below[left] | below[x] | below[right] | above[left] | above[x] |
                             above[right]))
                    continue;
                ColorSum sum;
                for (const uint32_t* line : {below, static_cast<const uint32_t*>(row), above})
                    for (int column : {left, x, right}) sum.Add(line[column]);
                row[x] = sum.WithAlpha(0);
            }
        };
        colorUpTo(1);
        while (x + RUN < width) {
            const auto isAnySeen = [x](const uint32_t* line) { return AlphaOf(AnyBitOf(line + x - 1, RUN + 2)) > 0; };
            const bool isNoneClear = AlphaOf(CommonBitsOf(row + x, RUN)) > 0;
            if (isNoneClear || !(isAnySeen(row) || isAnySeen(below) || isAnySeen(above))) x += RUN;
            else colorUpTo(x + RUN);
        }
        colorUpTo(width);
    }
}

void Premultiply(std::vector<uint32_t>& pixels) {
    for (uint32_t& pixel : pixels) {
        uint32_t alpha = AlphaOf(pixel);
        auto part = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
        pixel = part(0) | part(8) | part(16) | alpha << 24;
    }
}

}  // namespace

Texture::Image::Levels Texture::Image::LevelsOf(std::vector<uint32_t> pixels, int width, int height, ELook look,
                                                size_t first, size_t end) {
    Levels levels;
    for (size_t level = first; level < end; ++level) {
        if (level > first) pixels = Halved(levels[level - 1], width, height);
        ColorClearPixels(pixels, width, height);
        levels[level] = std::move(pixels);
    }
    for (auto& level : levels) {
        if (look == ELook::PREMULTIPLIED) Premultiply(level);
        if (look == ELook::GRAY)
            for (uint32_t& pixel : level) {
                const float gray = Brightness(float(pixel & 255), float(pixel >> 8 & 255), float(pixel >> 16 & 255));
                pixel = (pixel & 0xff000000) | uint32_t(gray + 0.5f) * 0x010101;
            }
    }
    return levels;
}

Texture::Image::Levels Texture::Image::ReadLevels(const std::string& name, const Source& source, int width, int height,
                                                  ELook look, int sharpest, int end) {
    const std::string bytes = source();
    if (sharpest > 0 && width > 1 && height > 1)
        if (auto half = ReadHalvedPng(bytes, width, height))
            return LevelsOf(std::move(*half), width / 2, height / 2, look, 1, size_t(end));
    return LevelsOf(PictureFile::ReadOrClear(name, bytes, {width, height}), width, height, look, 0, size_t(end));
}
