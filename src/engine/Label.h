#pragma once

#include <string>

#include "engine/Font.h"
#include "engine/Graphic.h"

// Written text. It knows <color=#RRGGBB>, <size=N> and line breaks; what players wrote goes through Plain first.
class Label : public Graphic {
public:
    enum class EAlign { START, MIDDLE, END };

    void SetText(std::string text);
    const std::string& GetText() const { return _text; }
    static std::string Plain(std::string_view written);      // shows tags as they stand

    Ref<Font> font;                      // none writes in "Contents"
    float fontSize = 24;
    bool fits = false;                   // shrinks to its rectangle, from the largest size to the smallest
    float smallestSize = 10, largestSize = 40;
    EAlign horizontal = EAlign::MIDDLE, vertical = EAlign::MIDDLE;
    bool wraps = true;
    bool isRich = true;
    float lineSpacing = 1;
    float outlineWidth = 0;
    Color outline{0, 0, 0, 0.5f};

    Vector2 PreferredSize() const override;

    void Draw(DrawList& list, float alpha) override;
    void Describe(Fields& field) override;

private:
    std::string _text;
};
