#include "engine/drawing/Font.h"

#include "engine/drawing/FontFace.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"

namespace {

// A font of a bundle may be named like a built-in one.
Owned<Asset> ReadFont(std::string_view path, std::string bytes) {
    const auto file = Files::FindContent(path, {".ttf", ".otf"});
    const bool isBuiltIn = file && Files::Read(*file) == bytes;
    auto face = isBuiltIn ? FontFace::FromFile(*file) : FontFace::FromBytes(std::move(bytes));
    return face ? MakeOwned<Font>(std::move(face)) : nullptr;
}

[[maybe_unused]] const bool loadsFonts = Resources::AddLoader<Font>("font", {".ttf", ".otf"}, ReadFont);

}  // namespace

Ref<Font> Font::Load(std::string_view path) {
    std::string ownName = "fonts/" + std::string(path.substr(path.rfind('/') + 1));
    return Resources::Load<Font>(Resources::Has(path) ? std::string(path) : ownName);
}

bool Font::HasGlyph(char32_t character) const { return _face->HasGlyph(character); }
