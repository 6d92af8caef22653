#include "ui/BalancedLines.h"

#include <string_view>

#include "engine/drawing/FontFace.h"
#include "engine/drawing/TextLayout.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/values/Text.h"

static bool EndsInSingleWord(const TextLayout& layout) {
    const auto& last = layout.Lines().back();
    for (size_t i = last.first + 1; i + 1 < last.last; ++i)
        if (layout.Letters()[i].character == ' ' && !layout.Letters()[i].isBound &&
            layout.Letters()[i + 1].character != ' ')
            return false;
    return true;
}

namespace {

struct Balance {
    TextLayout layout;
    float width;
};

Balance FindBalance(const Label& label) {
    constexpr float STEP = 4, NARROWEST = 0.5f;  // units; part of the label's width
    const Ref<Font> font = label.font ? label.font : Font::Load("Contents");
    const Vector2 area = label.GetRect().Size();
    TextLayout layout;
    TextLayout::Style style{font->GetFace().get(),
                            label.fits ? label.largestSize : label.fontSize,
                            1,
                            area.x,
                            label.lineSpacing,
                            label.isRich,
                            true};
    const auto arrange = [&] {
        style.tagScale = style.size / label.fontSize;
        layout.Arrange(label.GetText(), style);
        return !layout.BrokeWord() && layout.Size().x <= area.x + 0.5f && layout.Size().y <= area.y + 0.5f;
    };
    while (!arrange() && label.fits && style.size > label.smallestSize) --style.size;

    // The narrowest that takes no more lines; a little wider where that leaves a single word.
    const size_t lines = layout.Lines().size();
    Balance best{layout, area.x};
    for (style.width -= STEP; lines > 1 && style.width > area.x * NARROWEST; style.width -= STEP) {
        const bool isWhole = arrange();
        if (!isWhole || layout.Lines().size() != lines) break;
        if (EndsInSingleWord(best.layout) || !EndsInSingleWord(layout)) best = {layout, style.width};
    }
    return best;
}

}  // namespace

void BalanceLines(Label& label) { label.GetRect().SetSize({FindBalance(label).width, label.GetRect().Size().y}); }

void SetBalancedText(Label& label, const std::string& text) {
    label.SetText(text);
    const TextLayout best = FindBalance(label).layout;
    std::string broken;
    for (const auto& line : best.Lines()) {
        const auto unitOf = [&](size_t letter) {
            return letter < best.Letters().size() ? best.Letters()[letter].unit : Text::Length(text);
        };
        const int first = line.first == 0 ? 0 : unitOf(line.first);
        std::string part(Text::TrimEnd(Text::Cut(text, first, unitOf(line.last) - first)));
        broken += (broken.empty() ? "" : "\n") + part;
    }
    label.SetText(broken);
}
