#pragma once

#include <string>
#include <string_view>

// The codes of the languages that the game server knows.
namespace ELanguage {

inline constexpr std::string_view ko = "ko", ja = "ja", en = "en", th = "th", zh_simp = "zh_simp", zh_trad = "zh_trad";

std::string_view GetDefault();
bool IsSupported(std::string_view code);
std::string_view ToString(std::string_view language);  // "ko" for "Korean"; the same for one without a code

}  // namespace ELanguage
