/*
 * Lets cameras draw into a picture of their own and packs such pixels as PNG with libpng. Both
 * sides keep the lowest row first; only the encoder's row step turns the picture over.
 */
#include "engine/drawing/Photograph.h"

#include <png.h>

#include "engine/drawing/DrawingDevice.h"

std::vector<uint32_t> Photograph::Take(const std::vector<Ref<Camera>>& cameras, int width, int height) {
    std::vector<uint32_t> pixels = DrawingDevice::Picture(width, height, [&] {
        for (const auto& camera : cameras) {
            camera->Collect(width, height);
            camera->Paint();
        }
    });
    pixels.resize(size_t(width) * size_t(height));  // without a window nothing is drawn
    return pixels;
}

std::string Photograph::ToPng(const std::vector<uint32_t>& pixels, int width, int height) {
    std::string colors;
    colors.reserve(pixels.size() * 3);
    // The lowest byte is red, then come green and blue; the alpha in the highest byte is left out.
    for (const uint32_t pixel : pixels)
        for (const int shift : {0, 8, 16}) colors += char(pixel >> shift);

    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    picture.width = png_uint_32(width), picture.height = png_uint_32(height);
    picture.format = PNG_FORMAT_RGB;
    // A negative step tells libpng that the buffer begins with the bottom row. Rows have no
    // padding: a width of 2 gives -6.
    const png_int_32 rowSize = -3 * width;  // the lowest row comes first
    // An upper bound for the memory; the call replaces it with the length really written, to which
    // the string is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(picture);
    std::string png(size, '\0');
    if (!png_image_write_to_memory(&picture, png.data(), &size, 0, colors.data(), rowSize, nullptr)) return "";
    png.resize(size);
    return png;
}
