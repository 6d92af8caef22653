// The animated pictures that players share.
// samples: fuzz/small.gif
#include "Harness.h"
#include "engine/drawing/GifReader.h"

void Read(std::string_view bytes) {
    constexpr int MOST_FRAMES = 8;  // it never ends by itself
    GifReader gif{std::string(bytes)};
    for (int frame = 0; frame < MOST_FRAMES && gif.Next(); ++frame)
        Demand(gif.Pixels().size() == size_t(gif.Width()) * size_t(gif.Height()), "a frame has its size");
}
