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
        if (i > first && MayBreak(_letters[i - 1].character, _letters[i].character)) {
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

void TextLayout::Arrange(std::string_view text, const Style& style) {
    Read(text, style);
    _lines.clear();
    _size = {};
    _brokeWord = false;
    float top = 0;
    const FontFace& face = *style.face;
    for (size_t first = 0;;) {
        Line line{first, EndOfLine(first, style.width), 0, 0, top, 0};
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
