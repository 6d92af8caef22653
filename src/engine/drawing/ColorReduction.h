#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// A picture in at most 256 colours of its own, as some files want it.
struct ColorReduction {
    static constexpr int MOST = 256;

    explicit ColorReduction(std::span<const uint32_t> pixels);  // RGBA, red is the lowest byte; alpha doesn't count

    std::array<uint32_t, MOST> colors{};  // those that are not needed stay black
    std::vector<uint8_t> pixels;          // indices of the colours
};
