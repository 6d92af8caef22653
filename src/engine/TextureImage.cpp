/*
 * Reads PNG and JPEG pictures and turns them into SDL textures. An image starts from a file, from
 * bytes or empty; Pixels unpacks it when needed, and ForDevice makes and keeps a texture for each
 * look and level. Unpacked pixels can be let go while a file or bytes remain to get them back,
 * which SetPixels ends. DropUnused frees what wasn't shown lately, and ForgetDevice voids the
 * textures of a closed device. Rows go from the lowest up in memory and are turned for the device.
 */
#include "engine/TextureImage.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <unordered_set>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Time.h"

namespace {

long currentDevice = 1;                          // a closed window takes its textures along
std::unordered_set<Texture::Image*>& AllImages() {
    // Never freed, so that images which live until the program ends can still take themselves out
    // of it.
    static auto* images = new std::unordered_set<Texture::Image*>;
    return *images;
}

constexpr int LONGEST_SIDE = 16384;
// 8192 by 8192 just fits, which is 256 MiB at four bytes a pixel.
constexpr int64_t MOST_PIXELS = 1 << 26;

struct PictureSize {
    int width, height;
};

// Read from the file's head, so that a picture that claims to be gigantic never is unpacked.
std::optional<PictureSize> SizeOfPicture(std::string_view bytes) {
    auto number = [&](size_t at, size_t count) {
        int64_t value = 0;
        for (size_t i = at; i < at + count; ++i) value = value << 8 | uint8_t(bytes[i]);
        return value;
    };
    auto checked = [](int64_t width, int64_t height) -> std::optional<PictureSize> {
        if (width < 1 || height < 1 || width > LONGEST_SIDE || height > LONGEST_SIDE || width * height > MOST_PIXELS)
            return std::nullopt;
        return PictureSize{int(width), int(height)};
    };
    if (bytes.starts_with("\x89PNG\r\n\x1a\n") && bytes.size() >= 24) return checked(number(16, 4), number(20, 4));
    if (!bytes.starts_with("\xff\xd8")) return std::nullopt;
    for (size_t at = 2; at + 9 <= bytes.size() && bytes[at] == '\xff';) {
        int marker = uint8_t(bytes[at + 1]);
        // The three exceptions lie among the frame markers but carry no size. In a frame the
        // height stands before the width.
        bool isFrame = marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
        if (isFrame) return checked(number(at + 7, 2), number(at + 5, 2));
        // The length counts its own two bytes but not the marker: a block of length 16 at 2 leads
        // to 20. A second 0xff is filling and is passed byte by byte.
        at += marker == 0xff ? 1 : 2 + size_t(number(at + 2, 2));
    }
    return std::nullopt;
}

std::optional<std::vector<uint32_t>> DecodePicture(std::string_view bytes, PictureSize size) {
    SDL_Surface* read = IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
    SDL_Surface* picture = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
    SDL_FreeSurface(read);
    // The size was judged from the head alone, and the copying below relies on it, so a picture
    // that unpacks to another size is refused.
    if (!picture || picture->w != size.width || picture->h != size.height) {
        SDL_FreeSurface(picture);
        return std::nullopt;
    }
    std::vector<uint32_t> pixels(size_t(size.width) * size_t(size.height));
    // Goes row by row, since SDL may pad its rows and begins with the top one, which comes last
    // here.
    for (int row = 0; row < size.height; ++row)
        std::memcpy(&pixels[size_t(size.height - 1 - row) * size_t(size.width)],
                    static_cast<uint8_t*>(picture->pixels) + row * picture->pitch, size_t(size.width) * 4);
    SDL_FreeSurface(picture);
    return pixels;
}

constexpr uint32_t AlphaOf(uint32_t pixel) { return pixel >> 24; }

// The sum of some pixels, weighted by how much of each is seen.
struct ColorSum {
    uint32_t red = 0, green = 0, blue = 0, alpha = 0;

    void Add(uint32_t pixel) {
        uint32_t weight = AlphaOf(pixel);
        red += (pixel & 255) * weight, green += (pixel >> 8 & 255) * weight, blue += (pixel >> 16 & 255) * weight;
        alpha += weight;
    }
    uint32_t WithAlpha(uint32_t value) const {
        if (!alpha) return 0;
        uint32_t half = alpha / 2;
        return (red + half) / alpha | (green + half) / alpha << 8 | (blue + half) / alpha << 16 | value << 24;
    }
};

// Colours are weighted by alpha: one opaque red pixel among three clear ones stays pure red, with
// alpha (255 + 2) / 4 = 64. An odd last row or column is left out, and a side of 1 stays 1 by
// reading its pixels twice.
std::vector<uint32_t> Halved(const std::vector<uint32_t>& pixels, int& width, int& height) {
    int halfWidth = std::max(width / 2, 1), halfHeight = std::max(height / 2, 1);
    std::vector<uint32_t> half(size_t(halfWidth) * size_t(halfHeight));
    for (int y = 0; y < halfHeight; ++y) {
        const uint32_t* below = &pixels[size_t(std::min(2 * y, height - 1)) * size_t(width)];
        const uint32_t* above = &pixels[size_t(std::min(2 * y + 1, height - 1)) * size_t(width)];
        for (int x = 0; x < halfWidth; ++x) {
            int left = std::min(2 * x, width - 1), right = std::min(2 * x + 1, width - 1);
            ColorSum sum;
            for (uint32_t pixel : {below[left], below[right], above[left], above[right]}) sum.Add(pixel);
            half[size_t(y) * size_t(halfWidth) + size_t(x)] = sum.WithAlpha((sum.alpha + 2) / 4);
        }
    }
    width = halfWidth, height = halfHeight;
    return half;
}

// Gives clear pixels the colour of their neighbours: filtering mixes them in at the edges, which would be dark.
void ColorClearPixels(std::vector<uint32_t>& pixels, int width, int height) {
    // Neighbours are read from a copy, so that colour spreads by one pixel and doesn't run along
    // the row within one pass.
    const std::vector<uint32_t> before = pixels;
    for (int y = 0; y < height; ++y) {
        const uint32_t* row = &before[size_t(y) * size_t(width)];
        const uint32_t* below = y > 0 ? row - width : row;
        const uint32_t* above = y + 1 < height ? row + width : row;
        for (int x = 0; x < width; ++x) {
            if (AlphaOf(row[x])) continue;
            int left = std::max(x - 1, 0), right = std::min(x + 1, width - 1);
            if (!AlphaOf(row[left] | row[right] | below[left] | below[x] | below[right] | above[left] | above[x] | above[right]))
                continue;
            ColorSum sum;
            for (const uint32_t* line : {below, row, above})
                for (int column : {left, x, right}) sum.Add(line[column]);
            pixels[size_t(y) * size_t(width) + size_t(x)] = sum.WithAlpha(0);
        }
    }
}

void Premultiply(std::vector<uint32_t>& pixels) {
    for (uint32_t& pixel : pixels) {
        uint32_t alpha = AlphaOf(pixel);
        // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255 = 100.
        auto part = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
        pixel = part(0) | part(8) | part(16) | alpha << 24;
    }
}

// Devices count rows from above.
std::vector<uint32_t> FromAbove(const std::vector<uint32_t>& pixels, int width) {
    std::vector<uint32_t> turned(pixels.size());
    for (size_t row = 0, stride = size_t(width); row < pixels.size(); row += stride)
        std::copy_n(&pixels[row], stride, &turned[pixels.size() - row - stride]);
    return turned;
}

}

Texture::Image::Image(int width, int height)
    : width(width), height(height), _pixels(size_t(width) * size_t(height)) {
    AllImages().insert(this);
}

Texture::Image::Image(std::string file, std::string bytes, int width, int height)
    : width(width), height(height), _file(std::move(file)), _bytes(std::move(bytes)) {
    AllImages().insert(this);
}

// Keeps the path and the size but not the bytes, so damage behind the head shows only when Pixels
// unpacks the file.
std::shared_ptr<Texture::Image> Texture::Image::FromFile(const std::string& path) {
    auto bytes = Files::Read(path);
    auto size = bytes ? SizeOfPicture(*bytes) : std::nullopt;
    if (!size) return nullptr;
    return std::shared_ptr<Image>(new Image(path, "", size->width, size->height));
}

// Unpacks at once, so that damaged bytes give none here. The bytes are kept as the source for
// later.
std::shared_ptr<Texture::Image> Texture::Image::FromBytes(std::string bytes) {
    auto size = SizeOfPicture(bytes);
    auto pixels = size ? DecodePicture(bytes, *size) : std::nullopt;
    if (!pixels) return nullptr;
    std::shared_ptr<Image> image(new Image("", std::move(bytes), size->width, size->height));
    image->_pixels = std::move(*pixels);
    return image;
}

Texture::Image::~Image() {
    DropCopies();
    AllImages().erase(this);
}

const std::vector<uint32_t>& Texture::Image::Pixels() {
    if (!_pixels.empty()) return _pixels;
    auto pixels = DecodePicture(_file.empty() ? _bytes : Files::Read(_file).value_or(""), {width, height});
    if (!pixels) Log::Error("the picture " + _file + " is damaged");
    // A damaged picture becomes a clear one of the same size, so callers still find their pixels.
    // The reference shows them only until ForDevice or DropUnused lets them go.
    _pixels = pixels ? std::move(*pixels) : std::vector<uint32_t>(size_t(width) * size_t(height));
    return _pixels;
}

void Texture::Image::SetPixels(int x, int y, int columns, int rows, const uint32_t* pixels) {
    // Loads what the change doesn't cover before the source is forgotten, as memory then holds the
    // only copy. The rectangle must lie inside the picture.
    Pixels();
    _file.clear();
    _bytes.clear();
    for (int row = 0; row < rows; ++row)
        std::copy_n(pixels + row * columns, columns, &_pixels[size_t(y + row) * size_t(width) + size_t(x)]);
    if (!isMask) return DropCopies();
    // Masks gather one rectangle around their changes: 10 by 10 at (0, 0) and 4 by 4 at (20, 5)
    // give left 0, bottom 0, right 24 and top 10.
    Changes all = _changes.value_or(Changes{x, y, x, y});
    _changes = {std::min(all.left, x), std::min(all.bottom, y), std::max(all.right, x + columns), std::max(all.top, y + rows)};
}

SDL_Texture* Texture::Image::ForDevice(SDL_Renderer* device, ELook look, int level) {
    _lastShown = Time::frame;
    if (_device != currentDevice) {
        _copies.clear();
        _device = currentDevice;
    }
    if (isMask) look = look == ELook::PREMULTIPLIED ? look : ELook::PLAIN, level = 0;
    if (isMask && _changes && !_copies.empty()) {
        // Only a lone plain copy is patched, as its pixels equal those in memory; otherwise the
        // copies are made anew.
        if (_copies.size() > 1 || _copies[0].look != ELook::PLAIN) {
            DropCopies();
        } else {
            int columns = _changes->right - _changes->left, rows = _changes->top - _changes->bottom;
            std::vector<uint32_t> changed(size_t(columns) * size_t(rows));
            for (int row = 0; row < rows; ++row)
                std::copy_n(&_pixels[size_t(_changes->top - 1 - row) * size_t(width) + size_t(_changes->left)], columns,
                            &changed[size_t(row) * size_t(columns)]);
            SDL_Rect place{_changes->left, height - _changes->top, columns, rows};
            SDL_UpdateTexture(_copies[0].texture, &place, changed.data(), columns * 4);
        }
    }
    _changes.reset();
    for (const Copy& copy : _copies)
        if (copy.look == look && copy.level == level) return copy.texture;

    int columns = width, rows = height;
    std::vector<uint32_t> pixels = Pixels();
    if (!isMask) ColorClearPixels(pixels, columns, rows);
    // Halved leaves no colour in blocks that are wholly clear, so they get one again after each
    // step. Premultiply must come later, because halving does its own weighting by alpha.
    for (int halves = 0; halves < level; ++halves) {
        pixels = Halved(pixels, columns, rows);
        ColorClearPixels(pixels, columns, rows);
    }
    if (look == ELook::PREMULTIPLIED) Premultiply(pixels);
    if (look == ELook::WHITE)
        for (uint32_t& pixel : pixels) pixel |= 0xffffff;

    SDL_Texture* texture = SDL_CreateTexture(device, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, columns, rows);
    if (texture) {
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        SDL_UpdateTexture(texture, nullptr, FromAbove(pixels, columns).data(), columns * 4);
    }
    _copies.push_back({texture, look, level});
    if (!_file.empty() || !_bytes.empty()) _pixels = {};
    return texture;
}

void Texture::Image::DropCopies() {
    // Textures go with their device, so after ForgetDevice their pointers are only forgotten, not
    // destroyed again.
    if (_device == currentDevice)
        for (const Copy& copy : _copies) SDL_DestroyTexture(copy.texture);
    _copies.clear();
}

void Texture::Image::DropUnused() {
    for (Image* image : AllImages()) {
        // In frame 100 an image shown in 99 stays, and one last shown in 98 is dropped.
        if (image->_lastShown >= Time::frame - 1) continue;
        image->DropCopies();
        if (!image->_file.empty() || !image->_bytes.empty()) image->_pixels = {};
    }
}

// To be called when the device is gone. An image notices at its next ForDevice, where its own
// number no longer matches, and makes new copies.
void Texture::Image::ForgetDevice() { ++currentDevice; }
