#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/drawing/DrawList.h"
#include "engine/drawing/Screen.h"

// The window's drawing surface: SDL's renderer, which works with and without OpenGL. Does nothing while no window
// is open.
class DrawingDevice {
public:
    static bool Open(const Screen::Options& options);
    static void Close();
    static bool IsOpen();
    static std::string Name();  // "opengl", or "software"
    static int Width();         // of the picture, in pixels
    static int Height();
    static Vector2 Margin();                          // the black bars to the left of the picture and below it
    static void ResizeWindow(int width, int height);  // as the player can
    static void SetIcon(const ::Picture& picture);

    // Paints parts of the window's picture again, over what was there; all of it when the window has got another size.
    // The call draws everything each time, and what lies elsewhere is left out.
    static void Repaint(std::span<const DrawList::PixelRect> parts, const std::function<void()>& draw);
    static void Clear(Color color);
    static void Draw(const DrawList& list, std::span<const DrawList::Batch> batches);
    static void DrawInto(Texture::Image& target, const std::function<void()>& draw);
    static void Show(const std::function<void()>& draw);  // straight into the window
    static void LayPicture();                             // for that call: what Repaint has painted
    static void TakePrepared();  // uploads the textures that were decoded in the background; call after each frame

    // What the call draws, into a picture of its own: RGBA, the lowest row first. Empty when it could not be drawn.
    static std::vector<uint32_t> Picture(int width, int height, const std::function<void()>& draw);
};
