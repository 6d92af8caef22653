#include "engine/interface/Label.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/DrawList.h"
#include "engine/drawing/FontFace.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

namespace {

COMPONENT(Label);

constexpr float SHARPEST = 300;  // pixels; larger letters are enlarged pictures

// For a text on the move: few sizes, so that not every step draws its letters anew.
float SizeInMotion(float pixels) { return std::exp2(std::ceil(std::log2(std::max(pixels, 1.0f)) * 3) / 3); }

// Where a glyph begins. The phase is the part of a pixel by which its picture is shifted.
struct Pen {
    Vector2 place;
    int phase = 0;
};

// The nearest one from which the picture lies on whole pixels.
Pen OnPixels(const DrawList::View& view, Vector2 place) {
    const Vector2 pixel = view.At(place);
    const float quarters = std::round(pixel.x * 4), column = std::floor(quarters / 4);
    const Matrix& pixels = view.toPixels;
    return {{(column - pixels.origin.x) / pixels.right.x, (std::round(pixel.y) - pixels.origin.y) / pixels.up.y},
            int(quarters - column * 4)};
}

float OffsetOf(Label::EAlign align, float room) {
    return align == Label::EAlign::START ? 0 : align == Label::EAlign::MIDDLE ? room / 2 : room;
}

}  // namespace

void Label::SetText(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    _isArranged = false;
}

std::string Label::Plain(std::string_view written) { return Text::Replace(written, "<", "<\u2060"); }

void Label::FollowFont() const {
    static Ref<Font> contents;
    if (!contents) contents = Font::Load("Contents");
    const Font* written = font ? font.Get() : font.WasDestroyed() && _face ? nullptr : contents.Get();
    if (written && _face != written->GetFace()) _face = written->GetFace();
}

const TextLayout& Label::Layout() const {
    FollowFont();
    Vector2 area = GetRect().Size();
    const bool balances = wraps && !cuts && horizontal == EAlign::MIDDLE;
    Arranged wanted{_face.get(), area, fontSize, smallestSize, largestSize, lineSpacing, fits, wraps, isRich, balances};
    if (_isArranged && wanted == _arranged) return _layout;
    _arranged = wanted;
    _isArranged = true;
    if (!_face) return _layout = {};

    TextLayout::Style style{_face.get(), fontSize, 1, wraps ? area.x : INFINITY, lineSpacing, isRich};
    auto arrange = [&](float size) {
        style.size = size;
        style.tagScale = size / fontSize;
        _layout.Arrange(_text, style);
        return !_layout.BrokeWord() && _layout.Size().x <= area.x + 0.5f && _layout.Size().y <= area.y + 0.5f;
    };
    float fitting = fits ? smallestSize : fontSize;
    for (float tooLarge = largestSize + 1; fits && tooLarge - fitting > 1;) {  // in whole steps
        float size = fitting + std::floor((tooLarge - fitting) / 2);
        (arrange(size) ? fitting : tooLarge) = size;
    }
    style.balances = balances;
    arrange(fitting);
    return _layout;
}

Vector2 Label::PreferredSize() const {
    FollowFont();
    if (!_face) return {};
    TextLayout layout;
    layout.Arrange(_text, {_face.get(), fontSize, 1, INFINITY, lineSpacing, isRich});
    float width = GetRect().Size().x;
    bool isOneBlock = !wraps || width <= 0 || layout.Size().x <= width;
    return {std::ceil(layout.Size().x), isOneBlock ? layout.Size().y : PreferredHeight(width)};
}

float Label::PreferredHeight(float width) const {
    FollowFont();
    if (!_face) return 0;
    TextLayout layout;
    layout.Arrange(_text, {_face.get(), fontSize, 1, wraps ? width : INFINITY, lineSpacing, isRich});
    return layout.Size().y;
}

size_t Label::FittingLines() const {
    const auto& lines = _layout.Lines();
    size_t count = lines.size();
    while (count > 1 && lines[count - 1].top + lines[count - 1].height > _arranged.area.y + 0.5f) --count;
    return count;
}

int Label::FittingLength() const {
    const TextLayout& layout = Layout();
    if (layout.Lines().empty()) return 0;
    const size_t end = layout.Lines()[FittingLines() - 1].last;
    return end < layout.Letters().size() ? layout.Letters()[end].unit : Text::Length(_text);
}

Vector2 Label::StartOf(const TextLayout::Line& line) const {
    Rect area = GetRect().GetRect();
    const TextLayout::Line& last = _layout.Lines()[(cuts ? FittingLines() : _layout.Lines().size()) - 1];
    return {area.x + OffsetOf(horizontal, area.width - line.width),
            area.Top() - OffsetOf(vertical, area.height - last.top - last.height) - line.baseline};
}

Rect Label::CaretAt(int place) const {
    const TextLayout& layout = Layout();
    if (layout.Lines().empty()) return {GetRect().GetRect().Center().x, GetRect().GetRect().Center().y, 0, 0};
    size_t letter = 0;
    while (letter < layout.Letters().size() && layout.Letters()[letter].unit < place) ++letter;
    const TextLayout::Line* line = &layout.Lines().front();
    for (const auto& next : layout.Lines())
        if (next.first <= letter) line = &next;
    Vector2 start = StartOf(*line);
    float x = 0;
    if (letter > line->first) x = layout.Letters()[letter - 1].x + layout.Letters()[letter - 1].advance;
    return {start.x + x, start.y + line->baseline - line->top - line->height, 0, line->height};
}

int Label::PlaceAt(Vector2 point) const {
    const TextLayout& layout = Layout();
    if (layout.Letters().empty()) return 0;
    const TextLayout::Line* line = &layout.Lines().front();
    for (const auto& next : layout.Lines())
        if (StartOf(next).y + next.baseline - next.top > point.y) line = &next;
    float x = point.x - StartOf(*line).x;
    for (size_t i = line->first; i < line->last; ++i) {
        const auto& letter = layout.Letters()[i];
        if (letter.character == '\n' || x < letter.x + letter.advance / 2) return letter.unit;
    }
    return line->last < layout.Letters().size() ? layout.Letters()[line->last].unit : Text::Length(_text);
}

void Label::Draw(DrawList& list, float alpha) {
    const TextLayout& layout = Layout();
    if (!_face || layout.Letters().empty()) return;

    DrawList::View place = list.GetView();
    place.toPixels = place.toPixels * transform->ToWorld();
    const Matrix& pixels = place.toPixels;
    bool isResting = !_wasDrawn || pixels == _lastPlace;
    bool isUpright =
        !place.perspective && pixels.right.x > 0 && pixels.up.y < 0 && pixels.right.y == 0 && pixels.up.x == 0;
    bool isSharp = isResting && isUpright;  // drawn on whole pixels, not filtered
    float perUnit = (place.At({0, 1}) - place.At({0, 0})).Length();
    _lastPlace = pixels;
    _wasDrawn = true;

    auto draw = [&](float outlineUnits, Color plain, bool hasTagColors, Vector2 offset = {}) {
        for (const auto& line : std::span(layout.Lines()).first(cuts ? FittingLines() : layout.Lines().size())) {
            Vector2 start = StartOf(line) + offset;
            for (size_t i = line.first; i < line.last; ++i) {
                const auto& letter = layout.Letters()[i];
                float exact = std::min(letter.size * perUnit, SHARPEST);
                float size = isResting ? exact : SizeInMotion(exact);
                if (letter.advance <= 0 || exact < 1) continue;

                const Vector2 exactPlace = start + Vector2{letter.x, 0};
                const Pen pen = isSharp ? OnPixels(place, exactPlace) : Pen{exactPlace};
                float unit = letter.size / size;  // of the glyph's picture
                const auto& glyph = _face->GlyphFor(letter.character, size, outlineUnits / unit, pen.phase);
                if (!glyph.picture) continue;
                Color color = hasTagColors && letter.color ? letter.color->WithAlpha(letter.color->a * plain.a) : plain;
                Rect area{pen.place.x + glyph.left * unit, pen.place.y + glyph.bottom * unit,
                          glyph.picture.pixels.width * unit, glyph.picture.pixels.height * unit};
                list.AddPicture(transform->ToWorld(), area, glyph.picture, color.WithAlpha(color.a * alpha));
            }
        }
    };
    if (shadowOffset != Vector2()) draw(outlineWidth, shadow.WithAlpha(shadow.a * color.a), false, shadowOffset);
    if (outlineWidth > 0) draw(outlineWidth, outline.WithAlpha(outline.a * color.a), false);
    draw(0, color, true);
}

void Label::Describe(Fields& field) {
    Graphic::Describe(field);
    FIELDS(field, _text, font, fontSize, fits, smallestSize, largestSize, horizontal, vertical, wraps, cuts, isRich,
           lineSpacing, outlineWidth, outline, shadowOffset, shadow);
    _isArranged = false;
}
