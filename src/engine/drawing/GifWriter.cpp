/*
 * Encodes frames into a GIF in memory with giflib. The constructor writes the head, each Add
 * starts a task that reduces the frame to a palette and appends it, and Finish closes the file and
 * gives its bytes away. The task uses _file, _bytes and _isGood without a lock; this works because
 * Add and Finish wait for the running task before they touch them. One failed call of giflib makes
 * the result empty.
 */
#include "engine/drawing/GifWriter.h"

#include <gif_lib.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/drawing/ColorReduction.h"

static int TakeBytes(GifFileType* file, const GifByteType* bytes, int count) {
    static_cast<std::string*>(file->UserData)->append(reinterpret_cast<const char*>(bytes), size_t(count));
    return count;
}

// _bytes is declared before _file, so it exists already when giflib gets its address.
GifWriter::GifWriter(int width, int height, int hundredths)
    : _width(width), _height(height), _hundredths(hundredths), _file(EGifOpen(&_bytes, TakeBytes, nullptr)) {
    _isGood = _file;
    if (_file) Begin();
}

GifWriter::~GifWriter() { Finish(); }

// The extension that says how often it repeats is named after the program that first had it.
void GifWriter::Begin() {
    // After the leading 1 comes the number of repeats in two bytes, where 0 means without end.
    constexpr unsigned char FOR_EVER[] = {1, 0, 0};
    constexpr std::string_view NAME = "NETSCAPE2.0";
    EGifSetGifVersion(_file, true);
    Check(EGifPutScreenDesc(_file, _width, _height, 8, 0, nullptr));
    Check(EGifPutExtensionLeader(_file, APPLICATION_EXT_FUNC_CODE));
    Check(EGifPutExtensionBlock(_file, int(NAME.size()), NAME.data()));
    Check(EGifPutExtensionBlock(_file, sizeof(FOR_EVER), FOR_EVER));
    Check(EGifPutExtensionTrailer(_file));
}

void GifWriter::Add(std::vector<uint32_t> pixels) {
    // Waiting here also keeps the frames in the order in which they were added.
    if (_packing.valid()) _packing.get();
    if (_file) _packing = std::async(std::launch::async, [this, pixels = std::move(pixels)] { Pack(pixels); });
}

void GifWriter::Pack(const std::vector<uint32_t>& pixels) {
    ColorReduction reduced(pixels);
    GifColorType colors[ColorReduction::MOST];
    std::ranges::transform(reduced.colors, colors, [](uint32_t color) {
        return GifColorType{GifByteType(color), GifByteType(color >> 8), GifByteType(color >> 16)};
    });
    const std::unique_ptr<ColorMapObject, decltype(&GifFreeMapObject)> palette(
        GifMakeMapObject(ColorReduction::MOST, colors), GifFreeMapObject);

    const GraphicsControlBlock control{DISPOSE_DO_NOT, false, _hundredths, NO_TRANSPARENT_COLOR};
    GifByteType block[4];
    EGifGCBToExtension(&control, block);
    Check(EGifPutExtension(_file, GRAPHICS_EXT_FUNC_CODE, sizeof(block), block));
    Check(EGifPutImageDesc(_file, 0, 0, _width, _height, false, palette.get()));
    // GIF wants the uppermost row first, which is the last one in the pixels.
    for (int row = _height; row-- > 0;)
        Check(EGifPutLine(_file, &reduced.pixels[size_t(row) * size_t(_width)], _width));
}

std::string GifWriter::Finish() {
    if (_packing.valid()) _packing.get();
    // Closing writes the end of the file, so it comes before the bytes are handed out. The null
    // left in _file keeps the destructor from closing it again.
    if (_file) Check(EGifCloseFile(std::exchange(_file, nullptr), nullptr));
    return _isGood ? std::move(_bytes) : "";
}
