#include "engine/drawing/DrawingDevice.h"

#include <SDL.h>

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <string_view>
#include <utility>

#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/PixelPainter.h"
#include "engine/drawing/TextureImage.h"

namespace {

using EBlend = Material::EBlend;
using PixelRect = DrawList::PixelRect;
using ELook = Texture::Image::ELook;

// Something to paint on.
struct Surface {
    int width = 0, height = 0;
    SDL_Texture* texture = nullptr;
    std::vector<uint32_t> pixels;         // in its place without OpenGL; rows from above
    PixelRect open{0, 0, width, height};  // what may be painted on

    PixelPainter::Pixels Pixels() { return {pixels.data(), width, height}; }
};

struct OpenWindow {
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    bool hasOpenGL = true, keepsShape = false;
    void (*flush)() = nullptr;     // makes the driver paint what it was given; null without OpenGL
    int batchesWaiting = 0;        // that it was given since
    Surface picture;               // what the window shows, but for what moves all over it
    Surface complete;              // the same with that; the window itself, unless it is painted in memory
    Surface layer;                 // a canvas with cut-outs is painted here first
    long lastHoles = 0;            // the frame in which the layer was last needed
    SDL_Texture* shown = nullptr;  // takes those pixels to the window
    int shownWidth = 0, shownHeight = 0;
    // glFramebufferTexture2DEXT: gives what is painted on another texture; null where the driver lacks it
    void (*attach)(unsigned target, unsigned place, unsigned kind, unsigned texture, int level) = nullptr;
};

OpenWindow device;
Surface* surface = nullptr;  // the one that is painted on; null for the window itself

static_assert(sizeof(DrawList::Point) == sizeof(SDL_Vertex) &&
              offsetof(DrawList::Point, color) == offsetof(SDL_Vertex, color) &&
              offsetof(DrawList::Point, u) == offsetof(SDL_Vertex, tex_coord));

// The bars beside the picture

// Where the picture lies in the window.
SDL_Rect PictureArea() {
    SDL_Rect window{};
    if (device.window) SDL_GetWindowSizeInPixels(device.window, &window.w, &window.h);
    if (!device.keepsShape) return window;
    const int width = std::min(window.w, int(window.h * Screen::WIDEST));
    const int height = std::min(window.h, int(std::ceil(window.w / Screen::NARROWEST - 0.01)));
    return {(window.w - width) / 2, (window.h - height) / 2, width, height};
}

void PaintBars() {
    const SDL_Rect area = PictureArea();
    int width = 0, height = 0;
    SDL_GetWindowSizeInPixels(device.window, &width, &height);
    if (area.w == width && area.h == height) return;
    const SDL_Rect bars[] = {{0, 0, area.x, height},
                             {area.x + area.w, 0, width - area.x - area.w, height},
                             {0, 0, width, area.y},
                             {0, area.y + area.h, width, height - area.y - area.h}};
    SDL_RenderSetViewport(device.renderer, nullptr);
    SDL_SetRenderDrawBlendMode(device.renderer, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(device.renderer, 0, 0, 0, 255);
    for (const SDL_Rect& bar : bars)
        if (!SDL_RectEmpty(&bar)) SDL_RenderFillRect(device.renderer, &bar);
}

// Batches

// What lies below gives way as far as the source is opaque; so much of the source is added.
SDL_BlendMode Premultiplied(SDL_BlendFactor source) {
    constexpr SDL_BlendFactor BELOW = SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
    return SDL_ComposeCustomBlendMode(source, BELOW, SDL_BLENDOPERATION_ADD, source, BELOW, SDL_BLENDOPERATION_ADD);
}

SDL_BlendMode ModeOf(EBlend blend) {
    switch (blend) {
        case EBlend::ADDITIVE: return SDL_BLENDMODE_ADD;
        case EBlend::MULTIPLY: return SDL_BLENDMODE_MUL;
        case EBlend::CUT_OUT: return Premultiplied(SDL_BLENDFACTOR_ZERO);
        default: return SDL_BLENDMODE_BLEND;
    }
}

SDL_Rect ToSdl(const PixelRect& area) { return {area.left, area.top, area.right - area.left, area.bottom - area.top}; }

// The indices of a batch's triangles, without those beside the area.
std::span<const int> TrianglesWithin(const PixelRect& area, const DrawList& list, const DrawList::Batch& batch) {
    const auto all = list.Indices().subspan(size_t(batch.firstIndex), size_t(batch.indexCount));
    if (area == list.WholePicture()) return all;
    static std::vector<int> within;
    within.clear();
    const DrawList::Point* points = &list.Points()[size_t(batch.firstPoint)];
    for (size_t i = 0; i + 2 < all.size(); i += 3) {
        const DrawList::Point &a = points[all[i]], &b = points[all[i + 1]], &c = points[all[i + 2]];
        const bool isBeside =
            std::max({a.x, b.x, c.x}) < float(area.left) || std::min({a.x, b.x, c.x}) > float(area.right) ||
            std::max({a.y, b.y, c.y}) < float(area.top) || std::min({a.y, b.y, c.y}) > float(area.bottom);
        if (!isBeside) within.insert(within.end(), &all[i], &all[i] + 3);
    }
    return within;
}

// A driver may keep all that it is given until the picture is complete, and needs up to 64 KB for each batch.
void CountBatch() {
    constexpr int MOST_WAITING = 16;
    if (++device.batchesWaiting < MOST_WAITING || !device.flush) return;
    device.batchesWaiting = 0;
    SDL_RenderFlush(device.renderer);
    device.flush();
}

void DrawBatch(const DrawList& list, const DrawList::Batch& batch) {
    const PixelRect clip = batch.clip.Within(surface->open);
    if (clip.IsEmpty()) return;
    const std::span<const int> indices = TrianglesWithin(clip, list, batch);
    if (indices.empty()) return;
    const ELook look = batch.blend == EBlend::MULTIPLY ? ELook::PREMULTIPLIED
                       : batch.isGray                  ? ELook::GRAY
                                                       : ELook::PLAIN;
    Texture::Image::DeviceTexture none;
    auto* texels = batch.image ? batch.image->ForDevice(device.renderer, look, batch.level) : &none;
    if (!texels) return;

    const DrawList::Point* points = &list.Points()[size_t(batch.firstPoint)];
    if (!device.hasOpenGL)
        return PixelPainter::Draw(surface->Pixels(), clip, {texels->pixels.data(), texels->width, texels->height},
                                  batch.blend, points, indices);

    SDL_Texture* texture = texels->texture;
    if (batch.image && !texture) return;
    if (texture) SDL_SetTextureBlendMode(texture, ModeOf(batch.blend));
    else SDL_SetRenderDrawBlendMode(device.renderer, ModeOf(batch.blend));
    const SDL_Rect area = ToSdl(clip);
    SDL_RenderSetClipRect(device.renderer, clip == list.WholePicture() ? nullptr : &area);
    SDL_RenderGeometry(device.renderer, texture, reinterpret_cast<const SDL_Vertex*>(points), batch.pointCount,
                       indices.data(), int(indices.size()));
    CountBatch();
}

// Surfaces

// The library keeps a frame buffer for each size that was ever painted on, and with it the last texture of that size.
void Detach(SDL_Texture* texture) {
    constexpr unsigned FRAMEBUFFER = 0x8D40, COLOR_ATTACHMENT0 = 0x8CE0, TEXTURE_2D = 0x0DE1;
    if (!device.attach) return;
    SDL_Texture* target = SDL_GetRenderTarget(device.renderer);
    SDL_SetRenderTarget(device.renderer, texture);
    device.attach(FRAMEBUFFER, COLOR_ATTACHMENT0, TEXTURE_2D, 0, 0);
    SDL_SetRenderTarget(device.renderer, target);
}

void Free(Surface& old) {
    if (old.texture) {
        Detach(old.texture);
        SDL_DestroyTexture(old.texture);
    }
    old = {};
}

bool Resize(Surface& changed, int width, int height) {
    if (changed.width == width && changed.height == height) return true;
    Free(changed);
    if (device.hasOpenGL) {
        changed.texture =
            SDL_CreateTexture(device.renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
        if (!changed.texture) return false;
    } else {
        changed.pixels.resize(size_t(width) * size_t(height));
    }
    changed.width = width, changed.height = height;
    changed.open = {0, 0, width, height};
    return true;
}

// Gives back the one that was painted on before.
Surface* PaintOn(Surface* next) {
    if (device.hasOpenGL) {
        SDL_SetRenderTarget(device.renderer, next ? next->texture : nullptr);
        SDL_RenderSetClipRect(device.renderer, nullptr);
    }
    return std::exchange(surface, next);
}

void Fill(Color color) {
    const auto byte = [](float value) { return uint8_t(Clamp01(value) * 255 + 0.5f); };
    const uint8_t red = byte(color.r), green = byte(color.g), blue = byte(color.b), alpha = byte(color.a);
    const PixelRect& open = surface->open;
    if (device.hasOpenGL) {
        const SDL_Rect area = ToSdl(open);
        SDL_SetRenderDrawBlendMode(device.renderer, SDL_BLENDMODE_NONE);
        SDL_SetRenderDrawColor(device.renderer, red, green, blue, alpha);
        SDL_RenderFillRect(device.renderer, &area);
        return;
    }
    const uint32_t pixel = uint32_t(red) | uint32_t(green) << 8 | uint32_t(blue) << 16 | uint32_t(alpha) << 24;
    for (int row = open.top; row < open.bottom; ++row)
        std::fill_n(&surface->pixels[size_t(row) * size_t(surface->width) + size_t(open.left)], open.right - open.left,
                    pixel);
}

// A canvas with cut-outs can't be painted over the picture, since its holes show what lies behind. So it is painted on
// a clear layer, where a hole erases, and the layer is laid over the picture.
void DrawWithHoles(const DrawList& list, std::span<const DrawList::Batch> batches) {
    Surface& layer = device.layer;
    device.lastHoles = Time::frame;
    if (!Resize(layer, list.GetView().width, list.GetView().height)) return;
    layer.open = surface->open;
    for (const auto& batch : batches)
        if (batch.blend == EBlend::MULTIPLY) DrawBatch(list, batch);  // it darkens what lies behind the layer too

    Surface* target = PaintOn(&layer);
    Fill({0, 0, 0, 0});
    for (const auto& batch : batches) DrawBatch(list, batch);
    PaintOn(target);

    if (!device.hasOpenGL) return PixelPainter::Lay(surface->Pixels(), layer.Pixels(), layer.open);
    const SDL_Rect area = ToSdl(layer.open);
    SDL_SetTextureBlendMode(layer.texture, Premultiplied(SDL_BLENDFACTOR_ONE));
    SDL_RenderCopy(device.renderer, layer.texture, &area, &area);
}

// Showing and reading pixels

// What was painted in memory.
void ShowPixels() {
    const int width = device.complete.width, height = device.complete.height;
    if (device.shownWidth != width || device.shownHeight != height) {
        if (device.shown) SDL_DestroyTexture(device.shown);
        device.shown =
            SDL_CreateTexture(device.renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STREAMING, width, height);
        device.shownWidth = width, device.shownHeight = height;
    }
    if (!device.shown) return;
    SDL_UpdateTexture(device.shown, nullptr, device.complete.pixels.data(), width * 4);
    SDL_SetTextureBlendMode(device.shown, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(device.renderer, device.shown, nullptr, nullptr);
}

std::vector<uint32_t> ReadPixels(int width, int height) {
    std::vector<uint32_t> rows(size_t(width) * size_t(height)), pixels(rows.size());
    if (!device.hasOpenGL) rows = surface->pixels;
    else if (SDL_RenderReadPixels(device.renderer, nullptr, SDL_PIXELFORMAT_RGBA32, rows.data(), width * 4) != 0)
        return {};
    for (uint32_t& pixel : rows) {  // where nothing lay behind, colours were mixed with black
        uint32_t alpha = pixel >> 24;
        if (alpha == 0 || alpha == 255) continue;
        auto part = [&](int shift) { return std::min((pixel >> shift & 255) * 255 / alpha, 255u) << shift; };
        pixel = part(0) | part(8) | part(16) | alpha << 24;
    }
    for (size_t row = 0, stride = size_t(width); row < rows.size(); row += stride)
        std::copy_n(&rows[row], stride, &pixels[rows.size() - row - stride]);
    return pixels;
}

}  // namespace

// The window

bool DrawingDevice::Open(const Screen::Options& options) {
    Close();
    if (options.hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // the screen may go dark and lock while nobody plays
    // SDL 3, which some systems put in the place of SDL 2, would make the window tiny on a fine screen. It sets this
    // hint itself as it starts, so a weaker one would be lost.
    SDL_SetHintWithPriority("SDL_VIDEO_WAYLAND_SCALE_TO_DISPLAY", "0", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        Log::Error(std::string("no window: ") + SDL_GetError());
        return false;
    }
    // Without a display the library draws into memory, unasked, and the game would run unseen.
    if (!options.hidden && !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
        SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        Log::Error("no window: this machine has no display");
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return false;
    }
    Uint32 flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (options.hidden ? SDL_WINDOW_HIDDEN : 0);
    device.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                     options.width, options.height, flags);
    device.renderer = device.window ? SDL_CreateRenderer(device.window, -1, 0) : nullptr;
    if (device.renderer) {
        device.keepsShape = options.keepsShape;
        if (options.keepsShape)
            // The smallest captions can still be read.
            SDL_SetWindowMinimumSize(device.window, std::min(options.width, int(Screen::DESIGN_WIDTH * 3 / 4)),
                                     std::min(options.height, int(Screen::DESIGN_HEIGHT * 3 / 4)));
        SDL_RendererInfo info;
        device.hasOpenGL = SDL_GetRendererInfo(device.renderer, &info) != 0 || !(info.flags & SDL_RENDERER_SOFTWARE);
        if (device.hasOpenGL) {
            device.flush = reinterpret_cast<decltype(device.flush)>(SDL_GL_GetProcAddress("glFlush"));
            device.attach =
                reinterpret_cast<decltype(device.attach)>(SDL_GL_GetProcAddress("glFramebufferTexture2DEXT"));
        }
        return true;
    }
    Log::Error(std::string("no window: ") + SDL_GetError());
    if (device.window) SDL_DestroyWindow(device.window);
    device = {};
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
}

void DrawingDevice::Close() {
    if (!IsOpen()) return;
    Texture::Image::ForgetDevice();
    SDL_DestroyRenderer(device.renderer);
    SDL_DestroyWindow(device.window);
    device = {};
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool DrawingDevice::IsOpen() { return device.renderer != nullptr; }

std::string DrawingDevice::Name() {
    SDL_RendererInfo info;
    return device.renderer && SDL_GetRendererInfo(device.renderer, &info) == 0 ? info.name : "software";
}

int DrawingDevice::Width() { return PictureArea().w; }
int DrawingDevice::Height() { return PictureArea().h; }
Vector2 DrawingDevice::Margin() { return {float(PictureArea().x), float(PictureArea().y)}; }

void DrawingDevice::ResizeWindow(int width, int height) {
    if (IsOpen()) SDL_SetWindowSize(device.window, width, height);
}

void DrawingDevice::SetIcon(const ::Picture& picture) {
    if (!IsOpen() || !picture) return;
    const int width = int(picture.pixels.width), height = int(picture.pixels.height);
    const std::vector<uint32_t>& sheet = picture.image->Pixels();
    std::vector<uint32_t> rows;
    for (int y = int(picture.pixels.Top()); y-- > int(picture.pixels.y);) {
        const auto first = sheet.begin() + y * picture.image->width + int(picture.pixels.x);
        rows.insert(rows.end(), first, first + width);
    }
    SDL_Surface* icon =
        SDL_CreateRGBSurfaceWithFormatFrom(rows.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(device.window, icon);
    SDL_FreeSurface(icon);
}

// Painting

void DrawingDevice::Repaint(std::span<const PixelRect> parts, const std::function<void()>& draw) {
    const SDL_Rect area = PictureArea();
    const PixelRect whole{0, 0, area.w, area.h};
    Surface& picture = device.picture;
    if (picture.width != area.w || picture.height != area.h) parts = {&whole, 1};
    if (!Resize(picture, area.w, area.h)) return;
    Surface* outer = PaintOn(&picture);
    for (const PixelRect& part : parts) {
        picture.open = part;
        draw();
    }
    picture.open = whole;
    PaintOn(outer);
}

void DrawingDevice::Clear(Color color) { Fill(color); }

void DrawingDevice::Draw(const DrawList& list, std::span<const DrawList::Batch> batches) {
    while (!batches.empty()) {
        size_t count = 1;
        if (int canvas = batches[0].cutCanvas) {
            while (count < batches.size() && batches[count].cutCanvas == canvas) ++count;
            DrawWithHoles(list, batches.first(count));
        } else {
            DrawBatch(list, batches[0]);
        }
        batches = batches.subspan(count);
    }
    if (device.hasOpenGL) SDL_RenderSetClipRect(device.renderer, nullptr);
}

void DrawingDevice::DrawInto(Texture::Image& target, const std::function<void()>& draw) {
    auto* texels = target.ForDevice(device.renderer, ELook::PLAIN, 0);
    if (!texels || (device.hasOpenGL && !texels->texture)) return;
    Surface picture{target.width, target.height, texels->texture, {}};
    if (!device.hasOpenGL) picture.pixels.resize(size_t(target.width) * size_t(target.height));
    Surface* outer = PaintOn(&picture);
    draw();
    PaintOn(outer);
    texels->pixels = std::move(picture.pixels);
}

void DrawingDevice::LayPicture() {
    if (!device.hasOpenGL) {
        surface->pixels = device.picture.pixels;
    } else if (device.picture.texture) {
        SDL_SetTextureBlendMode(device.picture.texture, SDL_BLENDMODE_NONE);
        SDL_RenderCopy(device.renderer, device.picture.texture, nullptr, nullptr);
    }
}

void DrawingDevice::Show(const std::function<void()>& draw) {
    const SDL_Rect area = PictureArea();
    if (device.hasOpenGL) device.complete = {area.w, area.h, nullptr, {}};
    else Resize(device.complete, area.w, area.h);
    Surface* outer = PaintOn(&device.complete);
    SDL_RenderSetViewport(device.renderer, &area);
    draw();
    PaintOn(outer);
    if (!device.hasOpenGL) ShowPixels();
    PaintBars();
    SDL_RenderPresent(device.renderer);
    if (device.lastHoles != Time::frame) Free(device.layer);
}

void DrawingDevice::TakePrepared() { Texture::Image::GiveToDevice(device.renderer); }

std::vector<uint32_t> DrawingDevice::Picture(int width, int height, const std::function<void()>& draw) {
    Surface picture;
    if (!IsOpen() || !Resize(picture, width, height)) return {};
    Surface* outer = PaintOn(&picture);
    draw();
    auto pixels = ReadPixels(width, height);
    PaintOn(outer);
    Free(picture);
    return pixels;
}
