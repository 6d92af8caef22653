#include "locale/words/BadWordFilterWrapper.h"

#include <algorithm>
#include <stdexcept>

#include "core/platform/QorBuildSettings.h"
#include "data/statics/Statics.h"
#include "data/statics/texts/WordFilter.h"
#include "engine/Log.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/FontFace.h"
#include "engine/values/Text.h"
#include "ui/IndicatorUI.h"

namespace {

using CharacterRange = BadWordFilterWrapper::CharacterRange;
using CheckMode = BadWordFilterWrapper::CheckMode;
using CheckStatus = BadWordFilterWrapper::CheckStatus;

constexpr CharacterRange HANGUL_SYLLABLES[] = {{0xAC00, 0xD7A3}};
constexpr CharacterRange ENGLISH_LETTERS[] = {{'a', 'z'}, {'A', 'Z'}};
constexpr CharacterRange WHITE_SPACE[] = {{'\t', '\r'}, {' ', ' '}};
constexpr CharacterRange NAME_CHARACTERS[] = {
    {'0', '9'},       {'a', 'z'}, {'A', 'Z'}, {'|', '|'},  //
    {0x00C0, 0x00FF},                                      // Latin with accents
    {0xAC00, 0xD7A3},                                      // Hangul
    {0x4E00, 0x9FFF},                                      // Chinese
    {0x3040, 0x30FC},                                      // Hiragana and Katakana
    {0x0E00, 0x0E7F},                                      // Thai
    {0x0400, 0x04FF},                                      // Cyrillic
};

bool IsAmong(std::span<const CharacterRange> ranges, char32_t character) {
    return std::ranges::any_of(ranges, [=](auto range) { return character >= range.first && character <= range.last; });
}

std::string Only(std::span<const CharacterRange> kept, std::string_view text) {
    std::u32string characters = Text::ToCharacters(text);
    std::erase_if(characters, [kept](char32_t character) { return !IsAmong(kept, character); });
    return Text::FromCharacters(characters);
}

// A word that begins like a search pattern is a slip in the table.
template <class Table> std::vector<std::string> WordsFor(CheckMode mode, const Table& table) {
    const bool forNames = mode == CheckMode::Name || mode == CheckMode::All;
    const bool forTexts = mode == CheckMode::Content || mode == CheckMode::All;
    std::vector<std::string> words;
    for (const auto& [id, row] : table) {
        const bool applies = (forNames && row->check_name == 1) || (forTexts && row->check_content == 1);
        if (applies && !row->word.empty() && row->word.find_first_of("+*()?!") != 0) words.push_back(row->word);
    }
    return words;
}

CheckStatus TellPlayer(CheckStatus status, IndicatorText length, IndicatorText character, IndicatorText word) {
    if (status == CheckStatus::UnacceptableLength) IndicatorUI::Show(length);
    else if (status == CheckStatus::UnacceptableCharacter) IndicatorUI::Show(character);
    else if (status == CheckStatus::UnacceptableWord) IndicatorUI::Show(word);
    return status;
}

}  // namespace

CheckStatus BadWordFilterWrapper::CheckNameText(std::string_view text) {
    using enum IndicatorText;
    SetMode(CheckMode::Name);
    return TellPlayer(ValidateName(text), INDICATOR_TEAM_NAME_UNACCEPTABLE_LENGTH,
                      INDICATOR_TEAM_NAME_UNACCEPTABLE_CHARACTER, INDICATOR_TEAM_NAME_UNACCEPTABLE_WORD);
}

CheckStatus BadWordFilterWrapper::CheckContentText(std::string_view text) {
    using enum IndicatorText;
    SetMode(CheckMode::Content);
    return TellPlayer(ValidateText(text), INDICATOR_TEAM_TEXT_UNACCEPTABLE_LENGTH,
                      INDICATOR_TEAM_TEXT_UNACCEPTABLE_CHARACTER, INDICATOR_TEAM_TEXT_UNACCEPTABLE_WORD);
}

void BadWordFilterWrapper::SetMode(CheckMode mode) {
    if (mode != _checkMode) Load(mode);
}

void BadWordFilterWrapper::Load(CheckMode mode) {
    _checkMode = mode;
    _filter = BadWordFilter(WordsFor(mode, Statics::Instance().hard_word_filter));
    _softFilter = WordsFor(mode, Statics::Instance().soft_word_filter);
}

CheckStatus BadWordFilterWrapper::ValidateName(std::string_view text) const {
    return Validate(text, MOST_NAME_BYTES, NAME_CHARACTERS);
}

CheckStatus BadWordFilterWrapper::ValidateText(std::string_view text) const {
    return Validate(text, MOST_TEXT_BYTES, {});
}

CheckStatus BadWordFilterWrapper::Validate(std::string_view text, int mostBytes,
                                           std::span<const CharacterRange> allowed) const {
    if (CheckLength(text, FEWEST_BYTES, mostBytes)) return CheckStatus::UnacceptableLength;
    if (ContainsInvalidCharacter(text, allowed)) return CheckStatus::UnacceptableCharacter;
    return ContainsSoftWord(text) || ContainsHardWord(text) ? CheckStatus::UnacceptableWord : CheckStatus::OK;
}

bool BadWordFilterWrapper::CheckLength(std::string_view text, int fewestBytes, int mostBytes) {
    return std::ssize(text) < fewestBytes || std::ssize(text) > mostBytes || Text::Length(text) < FEWEST_CHARACTERS;
}

bool BadWordFilterWrapper::ContainsInvalidCharacter(std::string_view text, std::span<const CharacterRange> allowed) {
    if (!allowed.empty() && Only(allowed, text) != text) return true;
    const auto font = Font::Load("Fonts/En/Contents");
    if (!font) throw std::runtime_error("There is no font to check a text with");
    for (const char32_t character : Text::ToCharacters(text)) {
        if (IsAmong(WHITE_SPACE, character) || font->GetFace()->CanShow(character)) continue;
        const std::string which = " [" + Text::FromCharacters({&character, 1}) + "][0,0]";
        Log::Error("[BadWordFilter] 폰트에 없는 문자 포함." + (QorBuildSettings::IsService() ? "" : which));
        return true;
    }
    return false;
}

bool BadWordFilterWrapper::ContainsSoftWord(std::string_view text) const {
    return std::ranges::find(_softFilter, text) != _softFilter.end();
}

// Blanks, digits and signs between its letters don't hide a word.
bool BadWordFilterWrapper::ContainsHardWord(std::string_view text) const {
    return _filter.Contains(text) || _filter.Contains(KoreanOnly(text)) || _filter.Contains(EnglishOnly(text));
}

std::string BadWordFilterWrapper::KoreanOnly(std::string_view text) { return Only(HANGUL_SYLLABLES, text); }
std::string BadWordFilterWrapper::EnglishOnly(std::string_view text) { return Only(ENGLISH_LETTERS, text); }
