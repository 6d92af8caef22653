/*
 * Owns the SDL window and renderer and paints the batches of a DrawList with them. Draw paints
 * ordinary batches straight onto the current target, but sends a canvas with cut-outs through two
 * layers that are then laid over it. Picture runs a drawing function and reads the pixels back.
 * Everything shares the one device record, which Open fills and Close empties; drawing needs an
 * open device.
 */
#include "engine/DrawingDevice.h"

#include <SDL.h>

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <string_view>

#include "engine/Log.h"
#include "engine/TextureImage.h"

namespace {

using EBlend = Material::EBlend;
using ELook = Texture::Image::ELook;

struct OpenWindow {
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    SDL_Texture* dimming = nullptr;                  // what canvases with cut-outs leave of the picture behind them
    SDL_Texture* light = nullptr;                    // and what they add to it
    int layerWidth = 0, layerHeight = 0;
    std::vector<SDL_Vertex> recolored;
};

OpenWindow device;

// The points of a list are handed to SDL as they lie in memory, so both types must agree in size
// and in where colour and texture place are.
static_assert(sizeof(DrawList::Point) == sizeof(SDL_Vertex) && offsetof(DrawList::Point, color) == offsetof(SDL_Vertex, color) &&
              offsetof(DrawList::Point, u) == offsetof(SDL_Vertex, tex_coord));

SDL_BlendMode ModeOf(EBlend blend) {
    switch (blend) {
        case EBlend::ADDITIVE: return SDL_BLENDMODE_ADD;
        case EBlend::MULTIPLY: return SDL_BLENDMODE_MUL;
        // Cut-outs blend normally as well; the colour given to them in DrawWithHoles makes the
        // hole.
        default: return SDL_BLENDMODE_BLEND;
    }
}

// With a colour of its own for everything, or with the list's colours.
void DrawBatch(const DrawList& list, const DrawList::Batch& batch, ELook look, const uint8_t* gray = nullptr) {
    // A batch can have points but no indices, if all its triangles were dropped. Its first index
    // may then lie past the end of the list.
    if (!batch.indexCount) return;
    SDL_Texture* texture = batch.image ? batch.image->ForDevice(device.renderer, look, batch.level) : nullptr;
    // Without this, a picture whose texture is not to be had would appear as a plain coloured
    // shape.
    if (batch.image && !texture) return;
    // SDL takes the blend mode from the texture if there is one, otherwise from the renderer.
    if (texture) SDL_SetTextureBlendMode(texture, ModeOf(batch.blend));
    else SDL_SetRenderDrawBlendMode(device.renderer, ModeOf(batch.blend));

    const auto& clip = batch.clip;
    const SDL_Rect area{clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top};
    SDL_RenderSetClipRect(device.renderer, clip == list.WholePicture() ? nullptr : &area);

    const auto* points = reinterpret_cast<const SDL_Vertex*>(&list.Points()[size_t(batch.firstPoint)]);
    if (gray) {
        device.recolored.assign(points, points + batch.pointCount);
        // Only the colour is replaced; the alpha stays, so soft edges and faded controls keep
        // their strength. The list itself is not touched.
        for (SDL_Vertex& point : device.recolored) point.color = {*gray, *gray, *gray, point.color.a};
        points = device.recolored.data();
    }
    // Passing the batch's own first point is what makes indices that count from there come out
    // right.
    SDL_RenderGeometry(device.renderer, texture, points, batch.pointCount, &list.Indices()[size_t(batch.firstIndex)],
                       batch.indexCount);
}

void DrawPlainly(const DrawList& list, const DrawList::Batch& batch) {
    // The list's colours already contain their alpha when multiplying, so the texture's must as
    // well.
    DrawBatch(list, batch, batch.blend == EBlend::MULTIPLY ? ELook::PREMULTIPLIED : ELook::PLAIN);
}

bool PrepareLayers(int width, int height) {
    // The layers are kept from canvas to canvas and made anew only for another size.
    if (device.light && device.layerWidth == width && device.layerHeight == height) return true;
    for (SDL_Texture** layer : {&device.dimming, &device.light}) {
        if (*layer) SDL_DestroyTexture(*layer);
        *layer = SDL_CreateTexture(device.renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
        if (!*layer) return false;
    }
    device.layerWidth = width, device.layerHeight = height;
    // The first layer scales the picture behind it, the second is added on top.
    SDL_SetTextureBlendMode(device.dimming, SDL_BLENDMODE_MOD);
    SDL_SetTextureBlendMode(device.light, SDL_BLENDMODE_ADD);
    return true;
}

// Leaves the layer as the target; the caller has to set the former one again.
void StartLayer(SDL_Texture* layer, uint8_t gray) {
    SDL_SetRenderTarget(device.renderer, layer);
    SDL_RenderSetClipRect(device.renderer, nullptr);
    SDL_SetRenderDrawColor(device.renderer, gray, gray, gray, 255);
    SDL_RenderClear(device.renderer);
}

// A canvas with cut-outs can't be painted over the picture, since its holes show what lies behind. So it is painted
// twice aside: how much it leaves of the picture, and what it adds. A hole leaves everything and adds nothing.
void DrawWithHoles(const DrawList& list, std::span<const DrawList::Batch> batches) {
    const uint8_t black = 0, white = 255;
    // This may be the texture of Picture rather than the window, so it is remembered and set again
    // below.
    SDL_Texture* target = SDL_GetRenderTarget(device.renderer);
    // Without layers the whole group is left out, and the target has not been changed yet.
    if (!PrepareLayers(list.GetView().width, list.GetView().height)) return;

    StartLayer(device.dimming, white);
    for (const auto& batch : batches) {
        // Black at alpha 0.5 takes the white layer to 0.5, and the light layer gets half of the
        // colour. Together that is the usual mixture. A full hole painted later brings them back
        // to 1 and 0.
        if (batch.blend == EBlend::NORMAL) DrawBatch(list, batch, ELook::PLAIN, &black);
        // White restores what earlier batches took away. Additive batches are missing from this
        // pass, since they take nothing from the picture.
        if (batch.blend == EBlend::CUT_OUT) DrawBatch(list, batch, ELook::WHITE, &white);
        if (batch.blend == EBlend::MULTIPLY) DrawPlainly(list, batch);
    }
    StartLayer(device.light, black);
    for (const auto& batch : batches) {
        // Black in the shape of the hole wipes out the light gathered so far, while batches after
        // it still show inside the hole.
        if (batch.blend == EBlend::CUT_OUT) DrawBatch(list, batch, ELook::PLAIN, &black);
        else DrawPlainly(list, batch);
    }
    SDL_SetRenderTarget(device.renderer, target);
    SDL_RenderSetClipRect(device.renderer, nullptr);
    // The order matters: added first, the light would be dimmed along with the picture.
    SDL_RenderCopy(device.renderer, device.dimming, nullptr, nullptr);
    SDL_RenderCopy(device.renderer, device.light, nullptr, nullptr);
}

std::vector<uint32_t> ReadPixels(int width, int height) {
    std::vector<uint32_t> rows(size_t(width) * size_t(height)), pixels(rows.size());
    // The last value is the length of a row in bytes, four for each pixel.
    if (SDL_RenderReadPixels(device.renderer, nullptr, SDL_PIXELFORMAT_RGBA32, rows.data(), width * 4) != 0) return {};
    for (uint32_t& pixel : rows) {                   // where nothing lay behind, colours were mixed with black
        uint32_t alpha = pixel >> 24;
        if (alpha == 0 || alpha == 255) continue;
        // Divides the alpha out again: a red of 64 at alpha 128 becomes 127. The limit keeps
        // rounding from spilling into the next colour.
        auto part = [&](int shift) { return std::min((pixel >> shift & 255) * 255 / alpha, 255u) << shift; };
        pixel = part(0) | part(8) | part(16) | alpha << 24;
    }
    // SDL gives the top row first; the result begins with the bottom one. With two rows of three
    // pixels, the row at 0 goes to 3 and the row at 3 to 0.
    for (size_t row = 0, stride = size_t(width); row < rows.size(); row += stride)
        std::copy_n(&rows[row], stride, &pixels[rows.size() - row - stride]);
    return pixels;
}

}

bool DrawingDevice::Open(const Screen::Options& options) {
    // Opening again replaces the former window. The hints must be set before the video system
    // starts, which is when the driver is chosen.
    Close();
    if (options.hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        Log::Error(std::string("no window: ") + SDL_GetError());
        return false;
    }
    // Without a display the library draws into memory, unasked, and the game would run unseen.
    if (!options.hidden && !SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        Log::Error("no window: this machine has no display");
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return false;
    }
    // On dense displays the picture can have more pixels than the window has units, which is why
    // Width and Height ask the renderer.
    Uint32 flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (options.hidden ? SDL_WINDOW_HIDDEN : 0);
    device.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                                     options.height, flags);
    device.renderer = device.window ? SDL_CreateRenderer(device.window, -1, 0) : nullptr;
    if (device.renderer) return true;
    // The message is read before cleaning up, as later SDL calls may replace it.
    Log::Error(std::string("no window: ") + SDL_GetError());
    if (device.window) SDL_DestroyWindow(device.window);
    device = {};
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
}

void DrawingDevice::Close() {
    if (!IsOpen()) return;
    // Textures belong to the renderer, so the images must let go of theirs while it still exists.
    // The two layers go with the renderer itself.
    Texture::Image::ForgetDevice();
    SDL_DestroyRenderer(device.renderer);
    SDL_DestroyWindow(device.window);
    device = {};
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool DrawingDevice::IsOpen() { return device.renderer != nullptr; }

int DrawingDevice::Width() {
    int width = 0;
    SDL_GetRendererOutputSize(device.renderer, &width, nullptr);
    return width;
}

int DrawingDevice::Height() {
    int height = 0;
    SDL_GetRendererOutputSize(device.renderer, nullptr, &height);
    return height;
}

void DrawingDevice::Clear(Color color) {
    auto byte = [](float value) { return uint8_t(Clamp01(value) * 255 + 0.5f); };
    SDL_SetRenderDrawColor(device.renderer, byte(color.r), byte(color.g), byte(color.b), byte(color.a));
    // Clearing writes the colour without blending, alpha included, so a picture can start out
    // transparent.
    SDL_RenderClear(device.renderer);
}

void DrawingDevice::Draw(const DrawList& list) {
    std::span<const DrawList::Batch> batches = list.Batches();
    while (!batches.empty()) {
        size_t count = 1;
        // Neighbouring batches with the same number other than 0 belong together: 0, 0, 7, 7, 3
        // are drawn as two single ones, a group of two and a group of one.
        if (int canvas = batches[0].cutCanvas) {
            while (count < batches.size() && batches[count].cutCanvas == canvas) ++count;
            DrawWithHoles(list, batches.first(count));
        } else {
            DrawPlainly(list, batches[0]);
        }
        batches = batches.subspan(count);
    }
    // SDL keeps the last clip, which would otherwise cut whatever is drawn next.
    SDL_RenderSetClipRect(device.renderer, nullptr);
}

// What was drawn can't be relied on after this, so pixels must be read before it.
void DrawingDevice::Show() { SDL_RenderPresent(device.renderer); }

std::vector<uint32_t> DrawingDevice::Picture(int width, int height, const std::function<void()>& draw) {
    if (!IsOpen()) return {};
    // Without a size, it draws on the current target and reads that at the size of the window.
    if (!width || !height) {
        draw();
        return ReadPixels(Width(), Height());
    }
    SDL_Texture* target = SDL_CreateTexture(device.renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
    if (!target) return {};
    SDL_Texture* outer = SDL_GetRenderTarget(device.renderer);
    SDL_SetRenderTarget(device.renderer, target);
    draw();
    // Reading takes from the current target, so it has to happen before the outer one is set
    // again.
    auto pixels = ReadPixels(width, height);
    SDL_SetRenderTarget(device.renderer, outer);
    SDL_DestroyTexture(target);
    return pixels;
}
