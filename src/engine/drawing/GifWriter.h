#pragma once

#include <cstdint>
#include <future>
#include <string>
#include <vector>

struct GifFileType;

// Makes an animated GIF that repeats for ever. Each frame is packed aside, while the game goes on; the next one waits
// for it.
class GifWriter {
public:
    GifWriter(int width, int height, int hundredths);  // of a second, for each frame
    ~GifWriter();
    GifWriter(const GifWriter&) = delete;

    void Add(std::vector<uint32_t> pixels);  // RGBA, the lowest row first
    std::string Finish();                    // the file's bytes; empty when it couldn't be made

private:
    void Begin();
    void Pack(const std::vector<uint32_t>& pixels);
    void Check(int result) { _isGood &= result != 0; }

    const int _width, _height, _hundredths;
    std::string _bytes;
    GifFileType* _file;
    bool _isGood = true;
    std::future<void> _packing;  // the last frame
};
