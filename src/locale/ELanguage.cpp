/*
 * Turns language names into the server's codes and checks codes, both by a search through one
 * small table of pairs.
 */
#include "locale/ELanguage.h"

#include <algorithm>

#include "account/SNS.h"

namespace {

struct LanguageCode {
    std::string_view language, code;
};
// Two names share zh_simp, so a code doesn't lead back to a single name.
constexpr LanguageCode LANGUAGE_CODES[] = {
    {"Chinese", ELanguage::zh_simp},
    {"ChineseSimplified", ELanguage::zh_simp},
    {"ChineseTraditional", ELanguage::zh_trad},
    {"English", ELanguage::en},
    {"Japanese", ELanguage::ja},
    {"Korean", ELanguage::ko},
    {"Thai", ELanguage::th},
};

}  // namespace

std::string_view ELanguage::GetDefault() { return SNS::platform() == SNS::EPlatform::KAKAO ? ko : en; }

bool ELanguage::IsSupported(std::string_view code) {
    return std::ranges::find(LANGUAGE_CODES, code, &LanguageCode::code) != std::end(LANGUAGE_CODES);
}

// For an unknown name the result is the caller's own view and lives no longer than the text behind
// it.
std::string_view ELanguage::ToString(std::string_view language) {
    const auto found = std::ranges::find(LANGUAGE_CODES, language, &LanguageCode::language);
    return found == std::end(LANGUAGE_CODES) ? language : found->code;
}
