#include "engine/drawing/Texture.h"

#include <SDL_image.h>

#include <algorithm>

#include "engine/Log.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Resources.h"

Texture::Texture(std::shared_ptr<Image> image) : _image(std::move(image)) { _image->texture = this; }

Ref<Texture> Texture::Create(int width, int height) {
    return Resources::Keep(MakeOwned<Texture>(std::make_shared<Image>(std::max(width, 1), std::max(height, 1))));
}

Ref<Texture> Texture::CreateTarget(int width, int height) {
    const Ref<Texture> target = Create(width, height);
    target->_image->isTarget = true;
    return target;
}

Ref<Texture> Texture::Decode(std::string_view bytes) {
    auto image = Image::FromBytes(std::string(bytes));
    if (image) return Resources::Keep(MakeOwned<Texture>(std::move(image)));
    Log::Warning("these " + std::to_string(bytes.size()) + " bytes are no picture");
    return nullptr;
}

int Texture::Width() const { return _image->width; }
int Texture::Height() const { return _image->height; }
const std::vector<uint32_t>& Texture::Pixels() const { return _image->Pixels(); }

void Texture::SetPixels(int x, int y, int width, int height, const std::vector<uint32_t>& pixels) {
    bool fits = x >= 0 && y >= 0 && width > 0 && height > 0 && width <= Width() - x && height <= Height() - y &&
                pixels.size() >= size_t(width) * size_t(height);
    if (!fits) return Log::Error("these pixels don't fit into the texture " + name);
    _image->SetPixels(x, y, width, height, pixels.data());
}

std::string Texture::EncodePng() const {
    std::string png;
    SDL_RWops* out = SDL_AllocRW();
    out->type = SDL_RWOPS_UNKNOWN;
    out->hidden.unknown.data1 = &png;
    out->size = [](SDL_RWops*) -> Sint64 { return -1; };
    out->seek = [](SDL_RWops*, Sint64, int) -> Sint64 { return -1; };
    out->read = [](SDL_RWops*, void*, size_t, size_t) -> size_t { return 0; };
    out->close = [](SDL_RWops*) { return 0; };
    out->write = [](SDL_RWops* self, const void* bytes, size_t size, size_t count) {
        static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(bytes), size * count);
        return count;
    };
    std::vector<uint32_t> rows;
    rows.reserve(Pixels().size());
    for (int row = Height(); row-- > 0;)
        rows.insert(rows.end(), Pixels().begin() + row * Width(), Pixels().begin() + (row + 1) * Width());
    SDL_Surface* picture =
        SDL_CreateRGBSurfaceWithFormatFrom(rows.data(), Width(), Height(), 32, Width() * 4, SDL_PIXELFORMAT_RGBA32);
    if (IMG_SavePNG_RW(picture, out, 0) != 0) png.clear();
    SDL_FreeSurface(picture);
    SDL_FreeRW(out);
    return png;
}
