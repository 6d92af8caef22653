#pragma once

#include <string>
#include <string_view>
#include <vector>

// Finds words of a list anywhere in a text, also within other words, and without regard to letter case.
class BadWordFilter {
public:
    explicit BadWordFilter(const std::vector<std::string>& words = {});

    bool Contains(std::string_view text) const;
    std::string ReplaceAll(std::string_view text, char32_t replacement) const;  // each of their characters
    // Words that touch or overlap get one mark together.
    std::string Mark(std::string_view text, std::string_view prefix, std::string_view postfix) const;

private:
    std::vector<bool> FindBadCharacters(const std::u32string& text) const;

    std::vector<std::u32string> _words;  // in lower case
};
