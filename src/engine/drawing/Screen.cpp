#include "engine/drawing/Screen.h"

#include <malloc.h>

#include <bit>
#include <optional>
#include <utility>

#include "engine/Guard.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/objects/MessageBroker.h"

namespace {

constexpr double SCENE_SETTLED = 5;  // seconds after which a scene has shown or asked for the textures that it needs
constexpr size_t WORTH_GIVING_BACK = 512 << 10;  // bytes

DrawList overlay;  // what lies over everything; it keeps its memory from frame to frame
std::optional<uint64_t> shownFingerprint;
std::pair knownSize(0, 0);

// Finds what is to be seen, and gives a number that differs for another picture.
uint64_t CollectFrame() {
    for (size_t i = 0; i < Camera::InUse().size(); ++i) {  // a call may switch cameras on and off
        Camera& camera = *Camera::InUse()[i];
        if (const auto call = camera.beforeDrawing) Guarded(camera, "beforeDrawing", call);
    }

    const int width = Screen::Width(), height = Screen::Height();
    uint64_t print = 0;
    const auto count = [&print](uint64_t part) { print = (std::rotl(print, 23) ^ part) * 0x9e3779b97f4a7c15; };
    for (const auto& camera : Camera::InUse()) {
        const Texture* target = camera->target.Get();
        count(camera->Collect(target ? target->Width() : width, target ? target->Height() : height).Fingerprint());
        count(target ? uint64_t(target->GetImage()->Version()) : 0);
        const Color& behind = camera->background;
        for (const float part : {behind.r, behind.g, behind.b, behind.a, float(camera->clears)})
            count(std::bit_cast<uint32_t>(part));
    }

    // A canvas without a camera counts in pixels.
    overlay.Clear({{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {0, float(height), 0}}, false, {}, width, height});
    DrawOrder::Draw(overlay, nullptr);
    count(overlay.Fingerprint());
    count(uint64_t(width) << 32 | uint64_t(height));
    return print;
}

void PaintFrame() {
    for (const auto& camera : Camera::InUse())
        if (camera->target) DrawingDevice::DrawInto(*camera->target->GetImage(), [&] { camera->Paint(); });
    DrawingDevice::Clear({0, 0, 0, 1});
    for (const auto& camera : Camera::InUse())
        if (!camera->target) camera->Paint();
    DrawingDevice::Draw(overlay);
}

// Once in each scene, so that memory doesn't grow with every screen that the player has seen.
void DropTexturesOfEarlierScenes() {
    static double lastTime = 0;
    static long firstFrame = 0;
    if (Time::scene < lastTime) firstFrame = Time::frame - 1;
    if (lastTime < SCENE_SETTLED && Time::scene >= SCENE_SETTLED) Texture::Image::DropUnusedSince(firstFrame);
    lastTime = Time::scene;
}

// The allocator keeps what freed textures and their decoding leave between its other blocks, unless it is told
// otherwise.
void GiveMemoryBack() {
    static size_t before = 0;  // bytes of textures at the last time
    const size_t bytes = Texture::Image::BytesOnDevice();
    if (std::max(bytes, before) - std::min(bytes, before) < WORTH_GIVING_BACK) return;
    malloc_trim(0);
    before = bytes;
}

}  // namespace

bool Screen::Open(const Options& options) {
    Invalidate();
    return DrawingDevice::Open(options);
}

void Screen::Close() { DrawingDevice::Close(); }
bool Screen::IsOpen() { return DrawingDevice::IsOpen(); }
int Screen::Width() { return IsOpen() ? DrawingDevice::Width() : int(DESIGN_WIDTH); }
int Screen::Height() { return IsOpen() ? DrawingDevice::Height() : int(DESIGN_HEIGHT); }

void Screen::SetIcon(std::string_view sprite) {
    if (const auto icon = Resources::Load<Sprite>(sprite)) DrawingDevice::SetIcon(*icon);
}

void Screen::NoticeSize() {
    const std::pair size(Width(), Height());
    if (std::exchange(knownSize, size) != size) MessageBroker::Publish(Resized{});
}

void Screen::Invalidate() { shownFingerprint.reset(); }

bool Screen::Draw(bool mayPaint) {
    if (!IsOpen()) return false;
    const uint64_t fingerprint = CollectFrame();
    const bool isNew = mayPaint && std::exchange(shownFingerprint, fingerprint) != fingerprint;
    if (isNew) {
        Texture::Image::isInAHurry = true;
        PaintFrame();
        Texture::Image::isInAHurry = false;
        DrawingDevice::Show();
    }
    DrawingDevice::TakePrepared();
    DropTexturesOfEarlierScenes();
    Texture::Image::DropRestingCopies();
    GiveMemoryBack();
    return isNew;
}

std::vector<uint32_t> Screen::TakePicture() {
    if (!IsOpen()) return {};
    CollectFrame();
    return DrawingDevice::Picture(0, 0, PaintFrame);
}

bool Screen::SavePicture(const std::string& path) {
    const auto pixels = TakePicture();
    if (pixels.empty()) return false;
    Texture picture(std::make_shared<Texture::Image>(Width(), Height()));
    picture.SetPixels(0, 0, Width(), Height(), pixels);
    return Files::Write(path, picture.EncodePng());
}
