#include "localserver/Words.h"

#include <algorithm>
#include <vector>

#include "engine/values/Text.h"
#include "localserver/Tables.h"

namespace Local {

static constexpr int FEWEST_CHARACTERS = 2;
static constexpr int MOST_NAME_BYTES = 24;
static constexpr int MOST_TEXT_BYTES = 60;
static constexpr int MOST_CHAT_CHARACTERS = 60;

// Digits, the letters of the alphabets that the game's font has, and "|", as the game allows them.
static bool IsNameCharacter(char32_t c) {
    constexpr std::pair<char32_t, char32_t> RANGES[] = {
        {'0', '9'},       {'A', 'Z'},       {'a', 'z'},       {'|', '|'},       {0x00C0, 0x00FF},
        {0x0400, 0x04FF}, {0x0E00, 0x0E7F}, {0x3040, 0x30FC}, {0x4E00, 0x9FFF}, {0xAC00, 0xD7A3}};
    return std::ranges::any_of(RANGES, [c](auto range) { return c >= range.first && c <= range.second; });
}

static std::string LettersOnly(std::string_view text) {
    std::u32string letters = Text::ToCharacters(text);
    std::erase_if(letters, [](char32_t c) { return !IsNameCharacter(c) || (c >= '0' && c <= '9') || c == '|'; });
    return Text::FromCharacters(letters);
}

// An empty word, and one that begins like a search pattern, are slips in the table: the first would be found in every
// text, the second in the stars that take its place.
static std::vector<std::string> BadWords(const Tables& tables, std::string_view table, std::string_view purpose) {
    std::vector<std::string> words;
    for (const Json row : tables.Rows(table).Items()) {
        const std::string word = row["word"].AsText();
        if (row[purpose].AsInt() == 1 && !word.empty() && word.find_first_of("+*()?!") != 0) words.push_back(word);
    }
    return words;
}

static std::vector<std::string> HardWords(const Tables& tables, std::string_view purpose) {
    auto words = BadWords(tables, "hard_word_filter", purpose);
    for (std::string& word : words) word = Text::ToLower(word);
    return words;
}

// A soft word is only bad by itself and as it is written there: the game tells the player so before it asks. Blanks,
// digits and signs between its letters don't hide a hard one.
static bool IsBad(const Tables& tables, std::string_view text, std::string_view purpose) {
    const std::string lower = Text::ToLower(text), letters = LettersOnly(lower);
    const auto soft = BadWords(tables, "soft_word_filter", purpose), hard = HardWords(tables, purpose);
    return std::ranges::count(soft, text) > 0 || std::ranges::any_of(hard, [&](const std::string& word) {
               return Text::Contains(lower, word) || Text::Contains(letters, word);
           });
}

bool Words::IsFitName(const Tables& tables, std::string_view text) {
    const std::u32string characters = Text::ToCharacters(text);
    return std::ssize(text) <= MOST_NAME_BYTES && std::ssize(characters) >= FEWEST_CHARACTERS &&
           std::ranges::all_of(characters, IsNameCharacter) && !IsBad(tables, text, "check_name");
}

bool Words::IsFitText(const Tables& tables, std::string_view text) {
    return std::ssize(text) <= MOST_TEXT_BYTES && !IsBad(tables, text, "check_content");
}

std::string Words::Clean(const Tables& tables, std::string_view text) {
    std::string clean = Text::Cut(text, 0, MOST_CHAT_CHARACTERS);
    for (const std::string& word : HardWords(tables, "check_content"))
        for (int at; (at = Text::IndexOf(Text::ToLower(clean), word)) >= 0;)
            clean = Text::Cut(clean, 0, at) + "***" + Text::Cut(clean, at + Text::Length(word));
    return clean;
}

}  // namespace Local
