#include "locale/words/BadWordFilter.h"

#include <algorithm>

#include "engine/values/Text.h"

// Of the alphabets that names may be written in, Latin and Cyrillic have capitals.
static std::u32string WithoutCapitals(std::u32string text) {
    for (char32_t& c : text) {
        if ((c >= U'A' && c <= U'Z') || (c >= U'À' && c <= U'Þ' && c != U'×') || (c >= U'А' && c <= U'Я')) c += 0x20;
        else if (c >= U'Ѐ' && c <= U'Џ') c += 0x50;
    }
    return text;
}

BadWordFilter::BadWordFilter(const std::vector<std::string>& words) {
    for (const std::string& word : words)
        if (!word.empty()) _words.push_back(WithoutCapitals(Text::ToCharacters(word)));
}

bool BadWordFilter::Contains(std::string_view text) const {
    const std::u32string lower = WithoutCapitals(Text::ToCharacters(text));
    return std::ranges::any_of(_words, [&](const std::u32string& word) { return lower.find(word) != lower.npos; });
}

std::vector<bool> BadWordFilter::FindBadCharacters(const std::u32string& text) const {
    const std::u32string lower = WithoutCapitals(text);
    std::vector<bool> isBad(text.size());
    for (const std::u32string& word : _words)
        for (auto at = lower.find(word); at != lower.npos; at = lower.find(word, at + 1))
            std::fill_n(isBad.begin() + at, word.size(), true);
    return isBad;
}

std::string BadWordFilter::ReplaceAll(std::string_view text, char32_t replacement) const {
    std::u32string characters = Text::ToCharacters(text);
    const auto isBad = FindBadCharacters(characters);
    for (std::size_t i = 0; i < characters.size(); ++i)
        if (isBad[i]) characters[i] = replacement;
    return Text::FromCharacters(characters);
}

std::string BadWordFilter::Mark(std::string_view text, std::string_view prefix, std::string_view postfix) const {
    const std::u32string characters = Text::ToCharacters(text);
    const auto isBad = FindBadCharacters(characters);
    std::string marked;
    for (std::size_t i = 0; i < characters.size(); ++i) {
        if (isBad[i] && (i == 0 || !isBad[i - 1])) marked += prefix;
        marked += Text::FromCharacters({&characters[i], 1});
        if (isBad[i] && (i + 1 == characters.size() || !isBad[i + 1])) marked += postfix;
    }
    return marked;
}
