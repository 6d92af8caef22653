// samples: build/content/art/*.png build/content/cdn/pictures/*.png fuzz/two_sizes.jpg
#include "Harness.h"
#include "engine/drawing/TextureImage.h"

void Read(std::string_view bytes) {
    if (const auto image = Texture::Image::FromBytes(std::string(bytes))) (void)image->Pixels();
}
