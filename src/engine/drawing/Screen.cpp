#include "engine/drawing/Screen.h"

#include <malloc.h>

#include <utility>

#include "engine/Guard.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/ChangedParts.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/objects/MessageBroker.h"

namespace {

constexpr double SCENE_SETTLED = 5;  // seconds after which a scene has shown or asked for the textures that it needs
constexpr size_t PARTS_AT_FIRST = 5, PARTS_OF_SETTLED_SCENE = 12;  // that are painted at a time, at most

// A part of what is seen, in the order of painting. It keeps its memory from frame to frame.
class Layer {
public:
    ChangedParts changes;

    void Start(int width, int height) {
        changes.Start(width, height);
        _steps.clear();
    }
    void Add(const DrawList& list, std::span<const DrawList::Batch> batches) {
        changes.Add(list, batches);
        _steps.push_back({{}, &list, batches});
    }
    void AddBackground(Color color) {
        changes.AddBehind(color);
        _steps.push_back({color, nullptr, {}});
    }
    void Paint() const {
        for (const Step& step : _steps) {
            if (step.list) DrawingDevice::Draw(*step.list, step.batches);
            else DrawingDevice::Clear(step.background);
        }
    }

private:
    struct Step {
        Color background;
        const DrawList* list;
        std::span<const DrawList::Batch> batches;
    };
    std::vector<Step> _steps;
};

Layer kept;        // up to the first veil: only changed parts are painted again
Layer anew;        // the veil and what lies over it, all of it painted in every frame
DrawList overlay;  // what lies over everything
std::pair knownSize(0, 0);

bool HasSettled() { return Time::scene >= SCENE_SETTLED; }

// Finds what is to be seen.
void CollectFrame() {
    for (size_t i = 0; i < Camera::InUse().size(); ++i) {  // a call may switch cameras on and off
        Camera& camera = *Camera::InUse()[i];
        if (const auto call = camera.beforeDrawing) Guarded(camera, "beforeDrawing", call);
    }
    for (const auto& camera : Camera::InUse())
        if (camera->target) camera->CollectForTarget();

    const int width = Screen::Width(), height = Screen::Height();
    kept.Start(width, height);
    anew.Start(width, height);
    kept.AddBackground({0, 0, 0, 1});
    Layer* layer = &kept;
    for (const auto& camera : Camera::InUse()) {
        if (camera->target) continue;
        if (camera->clears) layer->AddBackground(camera->background);
        const DrawList& list = camera->Collect(width, height);
        layer->Add(list, list.BehindVeil());
        if (list.HasVeil()) layer = &anew;
        layer->Add(list, list.FromVeil());
    }

    // A canvas without a camera counts in pixels.
    overlay.Clear({{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {0, float(height), 0}}, false, {}, width, height});
    DrawOrder::Draw(overlay, nullptr);
    layer->Add(overlay, overlay.Batches());
}

void PaintTargets() {
    for (const auto& camera : Camera::InUse())
        if (camera->target) DrawingDevice::DrawInto(*camera->target->GetImage(), [&] { camera->Paint(); });
}

void PaintAnew() {
    kept.Paint();
    anew.Paint();
}

void PaintWindow() {
    DrawingDevice::LayPicture();
    anew.Paint();
}

// The allocator keeps what the earlier scene has left between its other blocks, unless it is told otherwise. That takes
// up to 30 ms, which nobody feels while a loading covers the screen. The objects of that scene go at the end of its
// last frame, so this waits for the next one.
void GiveMemoryBack() { malloc_trim(0); }

// Once in each scene, so that memory doesn't grow with every screen that the player has seen.
void DropTexturesOfEarlierScenes() {
    static double lastTime = 0;
    static long firstFrame = 0;
    static bool hasJustBegun = false;
    if (std::exchange(hasJustBegun, Time::scene < lastTime)) GiveMemoryBack();
    if (hasJustBegun) firstFrame = Time::frame - 1;
    if (lastTime < SCENE_SETTLED && HasSettled()) Texture::Image::DropUnusedSince(firstFrame);
    lastTime = Time::scene;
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

void Screen::Invalidate() { kept.changes.Forget(); }

bool Screen::Draw(bool mayPaint) {
    if (!IsOpen()) return false;
    CollectFrame();
    std::vector<DrawList::PixelRect> changed;
    bool hasMoved = false;
    if (mayPaint) {
        changed = kept.changes.Take(HasSettled() ? PARTS_OF_SETTLED_SCENE : PARTS_AT_FIRST);
        hasMoved = !anew.changes.Take(1).empty();
    }
    const bool isNew = hasMoved || !changed.empty();
    if (isNew) {
        Texture::Image::isInAHurry = true;
        PaintTargets();
        DrawingDevice::Repaint(changed, [] { kept.Paint(); });
        DrawingDevice::Show(PaintWindow);
        Texture::Image::isInAHurry = false;
    }
    DropTexturesOfEarlierScenes();
    Texture::Image::DropRestingCopies();  // makes room for what comes
    DrawingDevice::TakePrepared();
    return isNew;
}

std::vector<uint32_t> Screen::TakePicture() {
    if (!IsOpen()) return {};
    CollectFrame();
    PaintTargets();
    return DrawingDevice::Picture(Width(), Height(), PaintAnew);
}

Ref<Texture> Screen::KeepPicture() {
    if (!IsOpen()) return nullptr;
    CollectFrame();
    PaintTargets();
    const auto texture = Texture::CreateTarget(Width(), Height());
    DrawingDevice::DrawInto(*texture->GetImage(), PaintAnew);
    return texture;
}

std::vector<uint32_t> Screen::ShownPicture() { return DrawingDevice::Picture(Width(), Height(), PaintWindow); }

bool Screen::SavePicture(const std::string& path) {
    const auto pixels = TakePicture();
    if (pixels.empty()) return false;
    Texture picture(std::make_shared<Texture::Image>(Width(), Height()));
    picture.SetPixels(0, 0, Width(), Height(), pixels);
    return Files::Write(path, picture.EncodePng());
}
