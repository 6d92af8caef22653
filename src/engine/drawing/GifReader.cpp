/*
 * Decodes GIF bytes from memory into one pixel buffer with giflib. Each call of Next walks the
 * records: extensions may change the delay, an image fills the buffer and ends the call, and the
 * end of the file reopens the decoder at the first byte. _rest is the cursor that the decoder's
 * callback consumes, so it starts afresh with each opening. A null _file marks a reader that can't
 * show anything.
 */
#include "engine/drawing/GifReader.h"

#include <gif_lib.h>

#include <algorithm>
#include <utility>

// Near the end it gives fewer bytes than asked for, down to 0, which giflib takes as a failed
// read; so a file cut short ends in an error.
static int GiveBytes(GifFileType* file, GifByteType* out, int count) {
    auto& rest = *static_cast<std::string_view*>(file->UserData);
    const size_t given = rest.copy(reinterpret_cast<char*>(out), size_t(count));
    rest.remove_prefix(given);
    return int(given);
}

GifReader::GifReader(std::string bytes) : _bytes(std::move(bytes)) {
    Open();
    if (!_file || std::max(_file->SWidth, _file->SHeight) > LARGEST || std::min(_file->SWidth, _file->SHeight) < 1) {
        // The size stays 0 and _file null, so that Next returns false at once.
        Close();
        return;
    }
    _width = _file->SWidth, _height = _file->SHeight;
    _pixels.resize(size_t(_width) * size_t(_height));
}

GifReader::~GifReader() { Close(); }

void GifReader::Open() {
    _rest = _bytes;
    _file = DGifOpen(&_rest, GiveBytes, nullptr);
}

void GifReader::Close() {
    if (_file) DGifCloseFile(std::exchange(_file, nullptr), nullptr);
}

bool GifReader::Next() {
    for (bool isAnew = false; _file;) {
        GifRecordType kind{};
        if (DGifGetRecordType(_file, &kind) == GIF_ERROR) return false;
        if (kind == IMAGE_DESC_RECORD_TYPE) return ReadFrame();
        if (kind == EXTENSION_RECORD_TYPE && !ReadExtension()) return false;
        if (kind != TERMINATE_RECORD_TYPE) continue;
        // The first end in a call is the usual wrap to the beginning. A second one means a whole
        // pass without an image, which would otherwise go on for ever.
        if (std::exchange(isAnew, true)) return false;  // there is no frame at all
        Close();
        Open();
    }
    return false;
}

bool GifReader::ReadExtension() {
    int code = 0;
    GifByteType* block = nullptr;
    if (DGifGetExtension(_file, &code, &block) == GIF_ERROR) return false;
    GraphicsControlBlock control{};
    // The delay counts in hundredths, so 5 gives 0.05 seconds. A frame without this extension
    // keeps the former delay.
    if (code == GRAPHICS_EXT_FUNC_CODE && block && DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK)
        _seconds = control.DelayTime / 100.0;
    // All blocks of an extension, of whatever kind, must be read before the next record can be.
    while (block)
        if (DGifGetExtensionNext(_file, &block) == GIF_ERROR) return false;
    return true;
}

bool GifReader::ReadFrame() {
    if (DGifGetImageDesc(_file) == GIF_ERROR) return false;
    const GifImageDesc& frame = _file->Image;
    const ColorMapObject* colors = frame.ColorMap ? frame.ColorMap : _file->SColorMap;
    const bool isWithin = frame.Left >= 0 && frame.Top >= 0 && frame.Width > 0 && frame.Left + frame.Width <= _width &&
                          frame.Top + frame.Height <= _height;
    if (!colors || !isWithin) return false;

    std::vector<GifPixelType> line(size_t(frame.Width));
    for (int row = 0; row < frame.Height; ++row) {
        if (DGifGetLine(_file, line.data(), frame.Width) == GIF_ERROR) return false;
        // The file's rows go down, those of the buffer go up: with a height of 10 and Top at 2,
        // the first row lands in row 7.
        const int fromBelow = _height - 1 - frame.Top - row;
        uint32_t* out = &_pixels[size_t(fromBelow) * size_t(_width) + size_t(frame.Left)];
        for (const GifPixelType index : line) {
            // An index beyond the palette becomes opaque black instead of reading past the
            // colours.
            const GifColorType color = index < colors->ColorCount ? colors->Colors[index] : GifColorType{};
            *out++ = 0xff000000u | uint32_t(color.Blue) << 16 | uint32_t(color.Green) << 8 | color.Red;
        }
    }
    return true;
}
