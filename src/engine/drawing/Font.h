#pragma once

#include <memory>
#include <string_view>

#include "engine/files/Asset.h"

class FontFace;

// A typeface. Texts name theirs, and can be given another one while they are shown. "Title" and "Contents" are
// always there.
class Font : public Asset {
public:
    // By path, or by the name alone. Null when missing.
    static Ref<Font> Load(std::string_view path);

    explicit Font(std::shared_ptr<FontFace> face) : _face(std::move(face)) {}
    bool HasGlyph(char32_t character) const;
    const std::shared_ptr<FontFace>& GetFace() const { return _face; }

private:
    std::shared_ptr<FontFace> _face;  // shared with the texts that are written in it
};
