#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/drawing/Picture.h"

struct FT_FaceRec_;

// The outlines of a typeface, and pictures of its glyphs in the sizes in which they are shown. Measures are parts of
// the text's size, the same at every window size.
class FontFace {
public:
    static std::shared_ptr<FontFace> FromBytes(std::string bytes);  // null when it is no font
    // Takes less memory: of a file on the disk only those parts are held that were looked at.
    static std::shared_ptr<FontFace> FromFile(const std::string& path);
    ~FontFace();

    bool HasGlyph(char32_t character) const;  // of its own; others are borrowed from the spare faces
    bool CanShow(char32_t character) { return FaceWith(character).HasGlyph(character); }
    float Advance(char32_t character);  // to where the next glyph begins
    float CapitalHeight() const { return _capitalHeight; }
    float LineHeight() const { return _lineHeight; }

    struct Glyph {
        Picture picture;             // white; its image is none for a blank
        float left = 0, bottom = 0;  // from the pen's place on the baseline, in pixels
    };
    // The outline is given in pixels. The phase shifts the picture to the right by quarters of a pixel.
    const Glyph& GlyphFor(char32_t character, float pixels, float outline, int phase);
    // Between scenes. When half a page is used, the glyphs of all faces are forgotten and drawn again as they are
    // needed.
    static void DropOldGlyphs();

private:
    FontFace() = default;
    bool Measure();
    FontFace& FaceWith(char32_t character);
    Glyph Draw(char32_t character, float pixels, float outline, int phase);

    std::string _bytes;  // of a font without a file, since FreeType keeps reading
    FT_FaceRec_* _face = nullptr;
    float _capitalHeight = 0.7f, _lineHeight = 0;
    std::unordered_map<char32_t, float> _advances;
    std::unordered_map<uint64_t, Glyph> _glyphs;
    long _pages = 0;  // the generation of the atlas pages that hold the glyphs
};
