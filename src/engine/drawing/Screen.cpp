#include "engine/drawing/Screen.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Files.h"

namespace {

// What lies over everything. It keeps its memory from frame to frame.
DrawList overlay;

void DrawFrame() {
    DrawingDevice::Clear({0, 0, 0, 1});
    for (const auto& camera : Camera::InUse())
        if (camera) camera->Draw(Screen::Width(), Screen::Height());

    // A canvas without a camera counts in pixels.
    float height = float(Screen::Height());
    overlay.Clear({{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {0, height, 0}}, false, {}, Screen::Width(), Screen::Height()});
    DrawOrder::Draw(overlay, nullptr);
    DrawingDevice::Draw(overlay);
}

}  // namespace

bool Screen::Open(const Options& options) { return DrawingDevice::Open(options); }
void Screen::Close() { DrawingDevice::Close(); }
bool Screen::IsOpen() { return DrawingDevice::IsOpen(); }
int Screen::Width() { return IsOpen() ? DrawingDevice::Width() : int(DESIGN_WIDTH); }
int Screen::Height() { return IsOpen() ? DrawingDevice::Height() : int(DESIGN_HEIGHT); }

void Screen::Draw() {
    if (!IsOpen()) return;
    DrawFrame();
    DrawingDevice::Show();
}

bool Screen::SavePicture(const std::string& path) {
    if (!IsOpen()) return false;
    auto pixels = DrawingDevice::Picture(0, 0, DrawFrame);
    if (pixels.empty()) return false;
    Texture picture(std::make_shared<Texture::Image>(Width(), Height()));
    picture.SetPixels(0, 0, Width(), Height(), pixels);
    return Files::Write(path, picture.EncodePng());
}
