#pragma once

#include <string>

#include "engine/drawing/Font.h"
#include "engine/drawing/TextLayout.h"
#include "engine/interface/Graphic.h"
#include "engine/values/EnumNames.h"

// Written text. It knows <color=#RRGGBB>, <size=N> and line breaks; what players wrote goes through Plain first.
class Label : public Graphic {
public:
    enum class EAlign { START, MIDDLE, END };

    void SetText(std::string text);
    const std::string& GetText() const { return _text; }
    static std::string Plain(std::string_view written);  // shows tags as they stand

    Ref<Font> font;  // null writes in "Contents"
    float fontSize = 24;
    bool fits = false;  // shrinks to its rectangle, from the largest size to the smallest
    float smallestSize = 10, largestSize = 40;
    EAlign horizontal = EAlign::MIDDLE, vertical = EAlign::MIDDLE;
    bool wraps = true;  // between words and between Hangul syllables; centred, it leaves no short last line
    bool cuts = false;  // leaves out the lines for which it is too low
    bool isRich = true;
    float lineSpacing = 1;
    float outlineWidth = 0;
    Color outline{0, 0, 0, 0.5f};
    Vector2 shadowOffset;  // no shadow without one
    Color shadow{0, 0, 0, 0.3f};

    // As wide as its longest line without wrapping, and as high as it is wrapped to its present width.
    Vector2 PreferredSize() const override;
    float PreferredHeight(float width) const;
    // How much of the text its rectangle has room for, in whole lines and at least one: UTF-16 units, tags included.
    int FittingLength() const;

    // For writing into it. Places count UTF-16 units of the text; rectangles are in the control's own units.
    Rect CaretAt(int place) const;  // a rectangle of width 0
    int PlaceAt(Vector2 point) const;

    void Draw(DrawList& list, float alpha) override;
    void Describe(Fields& field) override;

private:
    // What the arrangement was made for.
    struct Arranged {
        const FontFace* face = nullptr;
        Vector2 area;
        float size = 0, smallest = 0, largest = 0, spacing = 0;
        bool fits = false, wraps = false, isRich = false, balances = false;
        friend bool operator==(const Arranged&, const Arranged&) = default;
    };
    void FollowFont() const;
    const TextLayout& Layout() const;
    size_t FittingLines() const;
    Vector2 StartOf(const TextLayout::Line& line) const;  // on the baseline

    std::string _text;
    mutable std::shared_ptr<FontFace> _face;  // keeps the face alive after the font is unloaded
    mutable TextLayout _layout;
    mutable Arranged _arranged;
    mutable bool _isArranged = false;
    Matrix _lastPlace;  // the last frame's screen transform; a text at rest is snapped to pixels
    bool _wasDrawn = false;
};

constexpr EnumNames NamesOf(Label::EAlign) { return MembersOf<Label::EAlign>(); }
