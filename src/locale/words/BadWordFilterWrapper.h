#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Single.h"
#include "locale/words/BadWordFilter.h"

// Decides whether what a player has typed may be a name or a free text. It checks the length, then the characters, then
// the server's words: a soft word is refused as the whole text, a hard one anywhere in it.
//
//   if (BadWordFilterWrapper::Instance().CheckNameText(name) != BadWordFilterWrapper::CheckStatus::OK) return;
class BadWordFilterWrapper {
public:
    enum class CheckMode { None, Name, Content, All };  // whose words are loaded
    enum class CheckStatus { OK, UnacceptableLength, UnacceptableCharacter, UnacceptableWord };
    struct CharacterRange {
        char32_t first, last;
    };

    static BadWordFilterWrapper& Instance() { return Single<BadWordFilterWrapper>(); }
    BadWordFilterWrapper() { Load(CheckMode::All); }

    // These switch the mode, and a toast tells the player what is wrong.
    CheckStatus CheckNameText(std::string_view text);
    CheckStatus CheckContentText(std::string_view text);

    // These go by the words that are loaded, and say nothing.
    void SetMode(CheckMode mode);  // another mode reads the tables anew
    CheckStatus ValidateName(std::string_view text) const;
    CheckStatus ValidateText(std::string_view text) const;
    std::string MarkBadword(std::string_view text) const { return _filter.Mark(text, "<badword>", "</badword>"); }
    std::string FilterBadword(std::string_view text) const { return _filter.ReplaceAll(text, U'*'); }
    bool IsReady() const { return _checkMode != CheckMode::None; }

    // Both are true for a text that is NOT acceptable. Without ranges any character will do that the font can show.
    static bool CheckLength(std::string_view text, int fewestBytes, int mostBytes);
    static bool ContainsInvalidCharacter(std::string_view text, std::span<const CharacterRange> allowed = {});

    static std::string KoreanOnly(std::string_view text);   // its Hangul syllables
    static std::string EnglishOnly(std::string_view text);  // its letters from A to Z

private:
    void Load(CheckMode mode);
    CheckStatus Validate(std::string_view text, int mostBytes, std::span<const CharacterRange> allowed) const;
    bool ContainsSoftWord(std::string_view text) const;
    bool ContainsHardWord(std::string_view text) const;

    static constexpr int FEWEST_CHARACTERS = 2, FEWEST_BYTES = 2, MOST_NAME_BYTES = 24, MOST_TEXT_BYTES = 60;

    CheckMode _checkMode = CheckMode::None;
    BadWordFilter _filter;  // of the hard words
    std::vector<std::string> _softFilter;
};
