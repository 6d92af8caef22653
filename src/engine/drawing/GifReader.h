#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct GifFileType;

// Unpacks the frames of an animated GIF one by one, and begins anew after the last. It shows whole frames, as GifWriter
// makes them: their transparency doesn't count.
class GifReader {
public:
    explicit GifReader(std::string bytes);
    ~GifReader();
    GifReader(const GifReader&) = delete;

    int Width() const { return _width; }  // 0 when it is no GIF that can be shown
    int Height() const { return _height; }

    bool Next();                                                     // false for damaged bytes
    const std::vector<uint32_t>& Pixels() const { return _pixels; }  // RGBA, the lowest row first
    double Seconds() const { return _seconds; }                      // that this frame is shown

private:
    static constexpr int LARGEST = 4096;  // pixels in each direction

    void Open();
    void Close();
    bool ReadExtension();
    bool ReadFrame();

    const std::string _bytes;
    std::string_view _rest;
    GifFileType* _file = nullptr;
    int _width = 0, _height = 0;
    std::vector<uint32_t> _pixels;
    double _seconds = 0;
};
