#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/drawing/Texture.h"

// The window and the picture in it.
class Screen {
public:
    static constexpr float DESIGN_WIDTH = 1136, DESIGN_HEIGHT = 640;
    static constexpr double NARROWEST = 4.0 / 3, WIDEST = 2.4;  // the shapes that the game is laid out for

    struct Options {
        std::string title;
        int width = 1136, height = 640;
        bool hidden = false;      // draws into memory only
        bool keepsShape = false;  // black bars fill what is too high or too wide, and it has a smallest size
    };
    static bool Open(const Options& options);
    static void Close();
    static bool IsOpen();
    static void SetIcon(std::string_view sprite);

    struct Resized {};  // published on the MessageBroker at the start of the first frame with another size

    static int Width();  // of the picture, in pixels; the design size while no window is open
    static int Height();

    // Draws what all cameras see, then the canvases without a camera, and shows it. Only what looks different from the
    // last time is painted again; false when nothing does.
    static bool Draw(bool mayPaint = true);            // a frame that is left out still keeps its textures
    static void Invalidate();                          // the window has lost its picture
    static void NoticeSize();                          // for the frame loop
    static bool SavePicture(const std::string& path);  // of the last frame, as PNG

    static std::vector<uint32_t> TakePicture();   // the same, as Texture::Pixels has them; empty without a window
    static Ref<Texture> KeepPicture();            // the same, for showing it: it stays on the drawing device
    static std::vector<uint32_t> ShownPicture();  // what Draw has left in the window, where TakePicture paints anew
};
