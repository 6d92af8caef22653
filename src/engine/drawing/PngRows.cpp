#include "engine/drawing/PngRows.h"

#include <png.h>

#include <cstring>
#include <vector>

namespace {

void GivePngBytes(png_structp png, png_bytep out, size_t count) {
    auto& rest = *static_cast<std::string_view*>(png_get_io_ptr(png));
    if (count > rest.size()) png_error(png, "cut off");
    std::memcpy(out, rest.data(), count);
    rest.remove_prefix(count);
}

// The library leaves by longjmp, so nothing in here may need a destructor.
bool UnpackPng(png_structp png, png_infop info, int width, int height, std::vector<uint32_t>& pixels,
               const std::function<void(const uint32_t*)>& take) {
    if (setjmp(png_jmpbuf(png))) return false;
#ifdef PNG_IGNORE_ADLER32
    // Not every libpng offers it. The sums of the chunks cover the same bytes.
    png_set_option(png, PNG_IGNORE_ADLER32, PNG_OPTION_ON);
#endif
    png_read_info(png, info);
    if (png_get_image_width(png, info) != unsigned(width) || png_get_image_height(png, info) != unsigned(height))
        return false;
    png_set_expand(png);
    png_set_strip_16(png);
    png_set_gray_to_rgb(png);
    png_set_add_alpha(png, 0xff, PNG_FILLER_AFTER);
    const int passes = png_set_interlace_handling(png);  // each adds pixels to the rows of those before
    png_read_update_info(png, info);
    const size_t stride = passes > 1 ? size_t(width) : 0;
    pixels.resize(size_t(width) + stride * size_t(height - 1));
    for (int pass = 1; pass <= passes; ++pass) {
        for (int y = 0; y < height; ++y) {
            uint32_t* row = &pixels[stride * size_t(y)];
            png_read_row(png, reinterpret_cast<png_bytep>(row), nullptr);
            if (pass == passes) take(row);
        }
    }
    return true;
}

}  // namespace

bool ReadPngRows(std::string_view bytes, int width, int height, const std::function<void(const uint32_t*)>& take) {
    png_structp png = png_create_read_struct(
        PNG_LIBPNG_VER_STRING, nullptr, [](png_structp failed, png_const_charp) { png_longjmp(failed, 1); },
        [](png_structp, png_const_charp) {});
    png_infop info = png_create_info_struct(png);
    if (png) png_set_read_fn(png, &bytes, GivePngBytes);
    std::vector<uint32_t> pixels;
    const bool isWhole = info && UnpackPng(png, info, width, height, pixels, take);
    png_destroy_read_struct(&png, &info, nullptr);
    return isWhole;
}
