#pragma once

#include <string_view>

// Searches as Korean search boxes do: an initial consonant that is typed by itself stands for every syllable that
// begins with it, so "ㄱㄴ" is found in "가나다". All else has to match exactly.
class SoundSearcher {
public:
    static bool MatchString(std::string_view text, std::string_view query);

private:
    static bool IsKorean(char16_t unit) { return unit >= KOREAN_BEGIN_UNICODE && unit <= KOREAN_LAST_UNICODE; }
    static char16_t GetIntialSound(char16_t syllable);

    static constexpr char16_t KOREAN_BEGIN_UNICODE = u'가', KOREAN_LAST_UNICODE = u'힣';
    static constexpr int KOREAN_BASE_UNIT = 21 * 28;  // syllables of one initial consonant: vowels by endings
    static constexpr std::u16string_view INITIAL_SOUND = u"ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ";
};
