// samples: fuzz/small.ttf
#include "Harness.h"
#include "engine/drawing/FontFace.h"

void Read(std::string_view bytes) {
    const auto face = FontFace::FromBytes(std::string(bytes));
    if (!face) return;
    for (const char32_t letter : {U'A', U'g', U'@', U'é', U'가'}) {
        (void)face->Advance(letter);
        (void)face->GlyphFor(letter, 24, 0, 0);
        (void)face->GlyphFor(letter, 40, 2, 1);
    }
}
