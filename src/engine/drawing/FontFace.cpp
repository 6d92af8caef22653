#include "engine/drawing/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/Single.h"
#include "engine/Time.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Files.h"

namespace {

constexpr int PAGE_WIDTH = 1024, PAGE_HEIGHT = 512;
constexpr size_t MOST_PAGES = 16;
constexpr int PHASES = 4;  // of a pixel, in which glyphs can begin

FT_Library FreeType() {
    static FT_Library library = [] {
        FT_Library opened = nullptr;
        FT_Init_FreeType(&opened);
        return opened;
    }();
    return library;
}

// Pictures of glyphs of all fonts and sizes, side by side on a few textures. When these are full, all begin anew.
class GlyphPages {
public:
    static GlyphPages& Get() {
        static auto* pages = new GlyphPages;
        return *pages;
    }

    long Generation() const { return _generation; }

    Picture Add(int width, int height, const std::vector<uint32_t>& pixels) {
        if (_pages.empty() || !FindPlace(width, height)) {
            if (_pages.size() >= MOST_PAGES) StartAnew();
            _pages.push_back(Texture::Image::Mask(PAGE_WIDTH, PAGE_HEIGHT));
            _x = _y = _rowHeight = 0;
        }
        _pages.back()->SetPixels(_x, _y, width, height, pixels.data());
        Picture picture{_pages.back(), {float(_x), float(_y), float(width), float(height)}, {0, 0}, 1, {}};
        _x += width;
        _rowHeight = std::max(_rowHeight, height);
        return picture;
    }

    // Not while a frame is drawn.
    void MakeRoom() {
        if (_pages.size() > 1 || _y > PAGE_HEIGHT / 2) StartAnew();
        _outdated.clear();
    }

private:
    bool FindPlace(int width, int height) {
        if (_x + width > PAGE_WIDTH) _x = 0, _y += _rowHeight, _rowHeight = 0;
        return _y + height <= PAGE_HEIGHT;
    }

    void StartAnew() {
        if (_outdatedSince < Time::frame) _outdated.clear();
        _outdated.insert(_outdated.end(), _pages.begin(), _pages.end());  // this frame may have drawn from them
        _outdatedSince = Time::frame;
        _pages.clear();
        _y = 0;
        ++_generation;
    }

    std::vector<std::shared_ptr<Texture::Image>> _pages, _outdated;
    long _outdatedSince = 0, _generation = 1;
    int _x = 0, _y = 0, _rowHeight = 0;
};

// With a clear edge all around, which filtering needs when the text is turned or enlarged. None for a blank, and for
// what is larger than a page.
Picture PictureOf(const FT_Bitmap& glyph) {
    const int width = int(glyph.width) + 2, height = int(glyph.rows) + 2;
    if (glyph.width == 0 || glyph.rows == 0 || width > PAGE_WIDTH || height > PAGE_HEIGHT) return {};
    std::vector<uint32_t> pixels(size_t(width) * size_t(height), 0x00ffffff);
    for (int row = 1; row < height - 1; ++row)  // the glyph's first row is the upper one
        for (int column = 1; column < width - 1; ++column) {
            const uint32_t alpha = glyph.buffer[(height - 2 - row) * glyph.pitch + column - 1];
            pixels[size_t(row) * size_t(width) + size_t(column)] = alpha << 24 | 0xffffff;
        }
    return GlyphPages::Get().Add(width, height, pixels);
}

// Read when a letter is first looked for in them.
struct SpareFaces {
    std::unordered_map<std::string, std::shared_ptr<FontFace>> byName;

    FontFace* Get(const std::string& name) {
        const auto [known, isNew] = byName.try_emplace(name);
        if (isNew) known->second = FontFace::FromFile(Files::FindContent("fonts/" + name, {".ttf"}).value_or(""));
        return known->second.get();
    }
};

}  // namespace

std::shared_ptr<FontFace> FontFace::FromBytes(std::string bytes) {
    std::shared_ptr<FontFace> font(new FontFace);
    font->_bytes = std::move(bytes);
    auto* data = reinterpret_cast<const FT_Byte*>(font->_bytes.data());
    if (FT_New_Memory_Face(FreeType(), data, FT_Long(font->_bytes.size()), 0, &font->_face) != 0) return nullptr;
    return font->Measure() ? font : nullptr;
}

std::shared_ptr<FontFace> FontFace::FromFile(const std::string& path) {
    std::shared_ptr<FontFace> font(new FontFace);
    if (FT_New_Face(FreeType(), path.c_str(), 0, &font->_face) != 0) return nullptr;
    return font->Measure() ? font : nullptr;
}

bool FontFace::Measure() {
    if (!FT_IS_SCALABLE(_face)) return false;
    float em = _face->units_per_EM;
    _lineHeight = float(_face->height) / em;
    if (FT_Load_Char(_face, 'H', FT_LOAD_NO_SCALE) == 0)
        _capitalHeight = float(_face->glyph->metrics.horiBearingY) / em;
    return true;
}

void FontFace::DropOldGlyphs() { GlyphPages::Get().MakeRoom(); }

FontFace::~FontFace() {
    if (_face) FT_Done_Face(_face);
}

// Korean faces list all syllables, but may leave the rare ones empty.
bool FontFace::HasGlyph(char32_t character) const {
    const FT_UInt glyph = FT_Get_Char_Index(_face, character);
    if (glyph == 0 || character < U'가' || character > U'힣') return glyph != 0;
    return FT_Load_Glyph(_face, glyph, FT_LOAD_NO_SCALE) == 0 && _face->glyph->metrics.width > 0;
}

FontFace& FontFace::FaceWith(char32_t character) {
    if (HasGlyph(character)) return *this;
    for (const char* name : {_face->style_flags & FT_STYLE_FLAG_BOLD ? "SpareBold" : "Spare", "SpareAsian"})
        if (FontFace* spare = Single<SpareFaces>().Get(name); spare && spare->HasGlyph(character)) return *spare;
    return *this;
}

float FontFace::Advance(char32_t character) {
    auto [known, isNew] = _advances.try_emplace(character, 0.0f);
    if (!isNew) return known->second;
    const FT_Face face = FaceWith(character)._face;
    if (FT_Load_Char(face, character, FT_LOAD_NO_SCALE) == 0)
        known->second = float(face->glyph->metrics.horiAdvance) / float(face->units_per_EM);
    return known->second;
}

const FontFace::Glyph& FontFace::GlyphFor(char32_t character, float pixels, float outline, int phase) {
    auto quarters = [](float value, float most) { return uint64_t(std::clamp(value, 0.0f, most) * 4 + 0.5f); };
    uint64_t size = quarters(pixels, 500), width = quarters(outline, 50);
    uint64_t key = uint64_t(character) | size << 24 | width << 40 | uint64_t(phase) << 56;
    const auto forgetOutdated = [this] {
        const long pages = GlyphPages::Get().Generation();
        if (std::exchange(_pages, pages) != pages) _glyphs.clear();
    };
    forgetOutdated();
    auto known = _glyphs.find(key);
    if (known != _glyphs.end()) return known->second;
    Glyph drawn = FaceWith(character).Draw(character, float(size) / 4, float(width) / 4, phase);
    forgetOutdated();  // this one may be the first on new pages
    return _glyphs[key] = std::move(drawn);
}

FontFace::Glyph FontFace::Draw(char32_t character, float pixels, float outline, int phase) {
    Glyph drawn;
    FT_Glyph glyph = nullptr;
    if (FT_Set_Char_Size(_face, 0, FT_F26Dot6(pixels * 64), 72, 72) != 0 ||
        FT_Load_Char(_face, character, FT_LOAD_NO_HINTING) != 0 || FT_Get_Glyph(_face->glyph, &glyph) != 0)
        return drawn;
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(FreeType(), &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    FT_Vector shift{phase * 64 / PHASES, 0};
    FT_BBox box;  // a damaged font may ask for a picture that fills the memory
    FT_Glyph_Get_CBox(glyph, FT_GLYPH_BBOX_PIXELS, &box);
    const bool fits = box.xMax - box.xMin < PAGE_WIDTH && box.yMax - box.yMin < PAGE_HEIGHT;
    if (fits && FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true) == 0) {
        const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
        drawn.picture = PictureOf(bitmap->bitmap);
        drawn.left = float(bitmap->left - 1);
        drawn.bottom = float(bitmap->top - int(bitmap->bitmap.rows) - 1);
    }
    FT_Done_Glyph(glyph);
    return drawn;
}
