#pragma once

#include <memory>
#include <string_view>

#include "engine/Asset.h"

// A typeface. Texts name theirs, and can be given another one while they are shown.
class Font : public Asset {
public:
    struct Face;

    static Ref<Font> Load(std::string_view path);

    bool HasGlyph(char32_t character) const;
    Face& GetFace() const { return *_face; }

private:
    std::shared_ptr<Face> _face;
};
