#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

// How a row of brief_special_offer describes looks: entries such as "pos:10:-20,color:#ffffff:#6d4320".
namespace BriefOfferLook {

inline constexpr const char* BUNDLE = "brief_special_offer";  // holds the pictures and figures that it names

struct Entry {
    std::string key;
    std::vector<std::string> values;

    std::string Word(size_t place) const { return place < values.size() ? values[place] : ""; }
    int Number(size_t place, int otherwise = 0) const;
    Vector2 Shift(size_t place) const { return {float(Number(place)), float(Number(place + 1))}; }
};
std::vector<Entry> Read(std::string_view text);

// A picture for a country: "KR/JP:flag_a:5:0,all:flag_b" has one for players in Korea and Japan, and another one for
// the rest. No name when there is none for this player.
struct ExtraImageInfo {
    std::string fileName;
    Vector2 posDelta;
};
ExtraImageInfo GetExtraImageName(std::string_view text, std::string_view country);

}  // namespace BriefOfferLook
