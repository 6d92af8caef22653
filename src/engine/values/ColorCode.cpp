/*
 * Checks and reads a colour code in hex into four floats from 0 to 1, with alpha 1 when the text
 * gives none.
 */
#include "engine/values/ColorCode.h"

#include <charconv>

std::optional<Color> ReadColorCode(std::string_view text) {
    if (!text.starts_with('#') || text.find_first_not_of("0123456789abcdefABCDEF", 1) != text.npos) return std::nullopt;
    const size_t digits = text.size() - 1;
    if (digits != 3 && digits != 4 && digits != 6 && digits != 8) return std::nullopt;
    const size_t each = digits < 6 ? 1 : 2;
    float parts[] = {0, 0, 0, 1};
    for (size_t i = 0; i < digits / each; ++i) {
        const std::string_view part = text.substr(1 + i * each, each);
        int value = 0;
        std::from_chars(part.data(), part.data() + part.size(), value, 16);
        // One digit counts to 15 and two to 255, so "8" and "88" are both 0.533.
        parts[i] = float(value) / (each == 1 ? 15 : 255);
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}
