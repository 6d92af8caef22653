#include "engine/drawing/TextLayout.h"

#include <algorithm>
#include <string>

#include "engine/drawing/FontFace.h"
#include "engine/values/ColorCode.h"
#include "engine/values/Text.h"

namespace {

constexpr size_t LONGEST_TAG = 40;
constexpr char32_t WORD_JOINER = 0x2060;  // invisible; behind a "<" it says that this is no tag

bool IsHangul(char32_t character) { return character >= 0xAC00 && character <= 0xD7A3; }

bool IsBlank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }

// Scripts in which a line may end behind any syllable.
bool IsSyllable(char32_t c) {
    return (c >= 0x1100 && c <= 0x11ff) || (c >= 0x3040 && c <= 0x9fff) || IsHangul(c) ||
           (c >= 0xf900 && c <= 0xfaff) || (c >= 0x20000 && c <= 0x3ffff);
}

bool IsOneOf(char32_t c, std::u32string_view all) { return all.find(c) != all.npos; }

struct TextTag {
    std::string name;  // "color", "/color" ...
    std::string value;
};

std::optional<TextTag> TagAt(std::u32string_view text) {
    size_t end = text.substr(0, LONGEST_TAG).find('>');
    if (end == text.npos) return std::nullopt;
    std::string inside = Text::FromCharacters(text.substr(1, end - 1));
    size_t equals = inside.find('=');
    TextTag tag{Text::ToLower(inside.substr(0, equals)), equals == inside.npos ? "" : inside.substr(equals + 1)};
    tag.value = Text::Trim(tag.value, "\"");
    if (tag.name != "color" && tag.name != "/color" && tag.name != "size" && tag.name != "/size") return std::nullopt;
    return tag;
}

float SizeOf(std::string_view text, float otherwise, float scale) {
    auto size = Text::ParseFloat(text);
    return size && *size >= 0 ? *size * scale : otherwise;
}

}  // namespace

void TextLayout::Read(std::string_view text, const Style& style) {
    _letters.clear();
    std::u32string characters = Text::ToCharacters(text);
    std::vector<std::optional<Color>> colors{std::nullopt};
    std::vector<float> sizes{style.size};
    int unit = 0;
    for (size_t i = 0; i < characters.size(); ++i) {
        char32_t c = characters[i];
        if (style.isRich && c == '<') {
            if (auto tag = TagAt(std::u32string_view(characters).substr(i))) {
                if (tag->name == "color") colors.push_back(ReadColorCode(tag->value));
                else if (tag->name == "size") sizes.push_back(SizeOf(tag->value, sizes.back(), style.tagScale));
                else if (tag->name == "/color" && colors.size() > 1) colors.pop_back();
                else if (tag->name == "/size" && sizes.size() > 1) sizes.pop_back();
                size_t end = characters.find('>', i);
                unit += int(end + 1 - i);
                i = end;
                continue;
            }
        }
        if (c != '\r' && c != WORD_JOINER) {
            float advance = c == '\n' ? 0 : c == '\t' ? 4 * style.face->Advance(' ') : style.face->Advance(c);
            _letters.push_back({c, unit, sizes.back(), colors.back(), 0, advance * sizes.back()});
        }
        unit += c > 0xffff ? 2 : 1;
    }
    if (style.binds || style.balances) BindShortWords();
}

// A number stays with what it counts. So does a word of one letter with the next, as in "a cat" and "이 과자", or with
// the one before, as in "누른 채".
void TextLayout::BindShortWords() {
    constexpr std::u32string_view BOUND_NOUNS = U"채수것게줄번개때";
    const auto isBlank = [this](size_t i) { return IsBlank(_letters[i].character); };
    for (size_t i = 0; i + 1 < _letters.size(); ++i) {
        if (isBlank(i) || !isBlank(i + 1)) continue;
        const char32_t c = _letters[i].character;
        const bool isNumber = c >= '0' && c <= '9';
        const bool isShort = i == 0 || isBlank(i - 1) || _letters[i - 1].character == '\n';
        if (!isNumber && !isShort) continue;
        const bool isNoun = IsOneOf(c, BOUND_NOUNS) && i > 0 && isBlank(i - 1);
        _letters[isNoun ? i - 1 : i + 1].isBound = true;
    }
}

bool TextLayout::MayBreak(char32_t before, char32_t after) {
    if (IsBlank(after) || after == '\n') return false;  // blanks stay behind their word
    if (IsBlank(before)) return true;
    if (IsOneOf(after, U".,!?:;)]}%…~。、，．！？：；）」』】》〉”’") || IsOneOf(before, U"([{（「『【《〈“‘#$₩"))
        return false;
    return IsSyllable(before) || IsSyllable(after);
}

// The first letter of the next line.
size_t TextLayout::EndOfLine(size_t first, float width) {
    float x = 0;
    size_t lastBreak = first, lastWord = first;
    for (size_t i = first; i < _letters.size(); ++i) {
        if (_letters[i].character == '\n') return i + 1;
        const bool isBound = _binds && i > first && _letters[i - 1].isBound;
        if (i > first && !isBound && MayBreak(_letters[i - 1].character, _letters[i].character)) {
            lastBreak = i;
            const bool partsHangul = IsHangul(_letters[i - 1].character) || IsHangul(_letters[i].character);
            if (!partsHangul || IsBlank(_letters[i - 1].character)) lastWord = i;
        }
        x += _letters[i].advance;
        if (x <= width + 0.01f || IsBlank(_letters[i].character)) continue;
        if (lastWord > first) return lastWord;
        if (lastBreak > first) return lastBreak;  // a Korean word that is longer than the line
        _brokeWord = true;
        if (i > first && _letters[i].advance > 0) return i;  // marks stay on their letter
    }
    return _letters.size();
}

// The last line of the paragraph that begins there: its number and its first letter. 0 when a word has to be broken.
std::pair<int, size_t> TextLayout::FindLastLine(size_t first, float width) {
    for (int number = 1;; ++number) {
        const size_t next = EndOfLine(first, width);
        if (next == _letters.size() || _letters[next - 1].character == '\n') return {number, first};
        if (!IsBlank(_letters[next - 1].character)) return {0, first};
        first = next;
    }
}

// The narrowest in which the paragraph takes no more lines, if the last one would be short. From here on its words are
// bound, unless that would cost a further line or one of them has to be broken.
float TextLayout::BalancedWidth(size_t first, float width) {
    constexpr float SHORT = 0.5f, STEP = 0.5f;  // part of the width; units
    if (first == _letters.size()) return width;
    const bool brokeWord = _brokeWord;
    _binds = false;
    const auto loose = FindLastLine(first, width);
    _binds = true;
    const auto bound = FindLastLine(first, width);
    _binds = loose.first > 0 && bound.first == loose.first;
    const auto [lines, last] = _binds ? bound : loose;
    float length = 0;
    for (size_t i = last; i < _letters.size() && _letters[i].character != '\n'; ++i) length += _letters[i].advance;
    float tooNarrow = lines > 1 && length < width * SHORT ? 0 : width;
    while (width - tooNarrow > STEP) {
        const float middle = (tooNarrow + width) / 2;
        (FindLastLine(first, middle).first == lines ? width : tooNarrow) = middle;
    }
    _brokeWord = brokeWord;
    return width;
}

void TextLayout::Arrange(std::string_view text, const Style& style) {
    Read(text, style);
    _lines.clear();
    _size = {};
    _brokeWord = false;
    _binds = style.binds;
    float top = 0, width = style.width;
    const FontFace& face = *style.face;
    for (size_t first = 0;;) {
        if (style.balances && (first == 0 || _letters[first - 1].character == '\n'))
            width = BalancedWidth(first, style.width);
        Line line{first, EndOfLine(first, width), 0, 0, top, 0};
        float x = 0, size = first == line.last ? style.size : 0;
        for (size_t i = first; i < line.last; ++i) {
            Letter& letter = _letters[i];
            letter.x = x;
            x += letter.advance;
            if (!IsBlank(letter.character) && letter.character != '\n') line.width = x;
            size = std::max(size, letter.size);
        }
        line.height = face.LineHeight() * size;
        line.baseline = top + (line.height + face.CapitalHeight() * size) / 2;  // capitals and digits in the middle
        _size = {std::max(_size.x, line.width), top + line.height};
        top += line.height * style.lineSpacing;
        _lines.push_back(line);

        first = line.last;
        bool endsOpen = first > 0 && _letters[first - 1].character == '\n';  // an empty last line follows
        if (first >= _letters.size() && !(endsOpen && line.last > line.first)) return;
    }
}
