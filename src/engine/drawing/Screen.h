#pragma once

#include <string>

#include "engine/Math.h"
#include "engine/drawing/Texture.h"

// The window and the picture in it.
class Screen {
public:
    static constexpr float DESIGN_WIDTH = 1136, DESIGN_HEIGHT = 640;

    struct Options {
        std::string title;
        int width = 1136, height = 640;
        bool hidden = false;  // draws into memory only
    };
    static bool Open(const Options& options);
    static void Close();
    static bool IsOpen();

    static int Width();  // in pixels; the design size while no window is open
    static int Height();

    // Draws what all cameras see, then the canvases without a camera, and shows it.
    static void Draw();
    static bool SavePicture(const std::string& path);  // of the last frame, as PNG
};
