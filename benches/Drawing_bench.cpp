/*
 * Measures how long a crowded scene takes to go into a draw list, with the heap allocations this
 * needs, and how much memory a window keeps while its size changes. The first benchmark builds its
 * scene once, then moves the sprites and refills the same list in each pass. The second opens a
 * screen, draws it at one new width after another and compares the resident memory before and
 * after. Both reset the engine at their end.
 */
#include <unistd.h>

#include <fstream>

#include "Figure.h"
#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/GameObject.h"

// What it takes to hand a full screen to the drawing device: 3000 sprites that move, 300 images and 100 texts.
static void DrawScreen(benchmark::State& state) {
    auto camera = GameObject::Create("Camera")->AddComponent<Camera>();
    std::vector<Ref<Transform>> moving;
    auto texture = Texture::Create(64, 64);
    auto sprite = Sprite::Create(texture, {0, 0, 64, 64});
    auto layer = GameObject::Create("layer");
    for (int i = 0; i < 3000; ++i) {
        auto renderer = GameObject::Create("sprite", layer->transform)->AddComponent<SpriteRenderer>();
        renderer->sprite = sprite;
        renderer->sortingOrder = i % 5;
        moving.push_back(renderer->transform);
    }
    auto canvas = GameObject::Create("canvas")->AddComponent<Canvas>();
    canvas->SetCamera(camera);
    for (int i = 0; i < 400; ++i) {
        auto control = GameObject::Create("control", canvas->transform);
        // Three of four controls become images and the fourth a text: of 400 that makes 300 images
        // and 100 labels.
        if (i % 4) control->AddComponent<Image>()->sprite = sprite;
        else control->AddComponent<Label>()->SetText("Text " + std::to_string(i));
    }

    DrawList list;
    long before = 0;
    auto draw = [&](int frame) {
        // The frame number shifts each sprite's height, so that no pass can reuse the places of
        // the one before. Sprite 700 in frame 5 gets x = 200, y = 705 % 300 = 105 and depth 0.
        for (size_t i = 0; i < moving.size(); ++i)
            moving[i]->SetLocalPosition({float(i % 500), float((i + size_t(frame)) % 300), float(i % 7)});
        // The offset 568, 320 is half of the 1136 x 640 view.
        list.Clear({{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {568, 320, 0}}, false, {}, 1136, 640});
        DrawOrder::Draw(list, camera.Get());
    };
    // Ten passes go ahead of the count, so that memory which is taken once and then kept doesn't
    // spoil a bound of zero.
    for (int i = 0; i < 10; ++i) draw(i);
    before = Figure::Allocations();
    int frame = 0;
    for (auto _ : state) draw(++frame);
    state.counters["allocations a frame"] = double(Figure::Allocations() - before) / double(state.iterations());
    Engine::Reset();
}
BENCHMARK(DrawScreen);
static const Figure DRAWING = Figure::AtMostMicroseconds("drawing 3400 things", "DrawScreen", 1000);
static const Figure DRAWING_MEMORY = Figure::AtMost("drawing memory", "DrawScreen", "allocations a frame", 0);

// Whoever drags the window's edge sees each size once.
static void DragWindowEdge(benchmark::State& state) {
    constexpr int SIZES = 100, SIZES_AT_FIRST = 20;
    const auto pagesInMemory = [] {
        long all = 0, resident = 0;
        // The second number in statm is the resident size in pages; the first has to be read to
        // get past it.
        std::ifstream("/proc/self/statm") >> all >> resident;
        return resident;
    };
    Screen::Open({"bench", 1136, 640, true});
    GameObject::Create("Camera")->AddComponent<Camera>();
    int width = 1000;
    const auto drag = [&width](int sizes) {
        while (sizes-- > 0) {
            // The width goes up before each use and is kept between calls, so no size comes twice:
            // 1001 to 1020 at first, then 1021 to 1120 while measuring.
            DrawingDevice::ResizeWindow(++width, 640);
            Screen::Draw();
        }
    };
    drag(SIZES_AT_FIRST);
    const long before = pagesInMemory();
    for (auto _ : state) drag(SIZES);
    // Pages become bytes and then millions of bytes: 2,560 more pages of 4,096 bytes are about
    // 10.5 MB.
    state.counters["MB"] = double((pagesInMemory() - before) * sysconf(_SC_PAGESIZE)) / 1e6;
    Screen::Close();
    Engine::Reset();
}
// The counter is a total and isn't divided by the iterations, so it stands for 100 sizes only as
// long as there is a single one.
BENCHMARK(DragWindowEdge)->Iterations(1);
static const Figure DRAGGING = Figure::AtMost("memory for 100 sizes", "DragWindowEdge", "MB", 30);
