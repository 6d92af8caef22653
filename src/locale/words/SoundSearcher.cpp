#include "locale/words/SoundSearcher.h"

#include <algorithm>

#include "engine/values/Text.h"

bool SoundSearcher::MatchString(std::string_view text, std::string_view query) {
    const auto matches = [](char16_t written, char16_t typed) {
        return written == typed || (IsKorean(written) && GetIntialSound(written) == typed);
    };
    const std::u16string searched = Text::ToUnits(text), wanted = Text::ToUnits(query);
    return wanted.empty() || !std::ranges::search(searched, wanted, matches).empty();
}

char16_t SoundSearcher::GetIntialSound(char16_t syllable) {
    return INITIAL_SOUND[(syllable - KOREAN_BEGIN_UNICODE) / KOREAN_BASE_UNIT];
}
