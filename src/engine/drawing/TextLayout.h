#pragma once

#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Math.h"

class FontFace;

// Where each character of a text stands: tags read, lines broken. Measures are in units, from the upper left
// corner down.
class TextLayout {
public:
    struct Style {
        FontFace* face = nullptr;
        float size = 24;
        float tagScale = 1;      // sizes in tags are meant for the text before it was shrunk
        float width = INFINITY;  // lines are broken to it
        float lineSpacing = 1;
        bool isRich = true;     // knows tags
        bool binds = false;     // keeps numbers and words of one letter on the line of the word that they belong to
        bool balances = false;  // breaks a paragraph evenly that would end in a short line; binds where that costs no
                                // further line
    };
    struct Letter {
        char32_t character;
        int unit;  // its place in the text, in UTF-16 units
        float size;
        std::optional<Color> color;  // set inside a colour tag
        float x = 0, advance = 0;
        bool isBound = false;  // a blank at which no line ends while words are bound
    };
    struct Line {
        size_t first, last;  // letters; blanks at the end belong to it, but not to its width
        float width, baseline, top, height;
    };

    void Arrange(std::string_view text, const Style& style);

    const std::vector<Letter>& Letters() const { return _letters; }
    const std::vector<Line>& Lines() const { return _lines; }
    Vector2 Size() const { return _size; }
    bool BrokeWord() const { return _brokeWord; }  // a word was wider than the line, and was split

private:
    void Read(std::string_view text, const Style& style);
    void BindShortWords();
    size_t EndOfLine(size_t first, float width);
    std::pair<int, size_t> FindLastLine(size_t first, float width);
    float BalancedWidth(size_t first, float width);
    static bool MayBreak(char32_t before, char32_t after);

    std::vector<Letter> _letters;
    std::vector<Line> _lines;
    Vector2 _size;
    bool _brokeWord = false, _binds = false;
};
