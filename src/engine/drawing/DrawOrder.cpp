#include "engine/drawing/DrawOrder.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/Guard.h"
#include "engine/drawing/Mask.h"
#include "engine/drawing/Renderer.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Graphic.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Scene.h"

struct DrawOrder::Tree {
    using EDrawn = Component::EDrawn;

    // A group or a mask, within those around it.
    struct Surrounding {
        size_t outer;
        const CanvasGroup* group;
        const RectTransform* mask;
        float alpha = 1;
        DrawList::PixelRect clip = {};
    };
    // What has a place of its own in the order: a canvas, or a renderer.
    struct Item {
        Canvas* canvas;
        Renderer* renderer;
        Canvas* root;  // the outermost canvas around it, or itself
        size_t surrounding;
        size_t firstControl = 0, lastControl = 0;
        uint64_t rank = 0;  // layer, order and z
    };
    // A canvas's controls in the order of the tree. An inner canvas stands among them, before its own ones.
    struct Control {
        Graphic* graphic;
        Renderer* renderer;
        size_t innerCanvas;
        size_t surrounding;
    };

    std::vector<Surrounding> surroundings;  // the first is none
    std::vector<Item> items;                // in the order of the tree
    std::vector<Control> controls;
    std::vector<uint32_t> order;  // of the items, from back to front

    void Find() {
        surroundings.assign(1, {0, nullptr, nullptr});
        items.clear();
        controls.clear();
        Scene::ForEachRoot([this](GameObject& root) { Find(root, nullptr, 0); });
        order.resize(items.size());
        for (size_t i = 0; i < order.size(); ++i) order[i] = uint32_t(i);
    }

    void Find(GameObject& object, Canvas* root, size_t surrounding) {
        if (!object.IsActive()) return;

        // Its canvas and its group count for the object itself, wherever they stand among its components.
        size_t canvas = items.size();
        const RectTransform* mask = nullptr;
        for (auto& component : object._components) {
            EDrawn drawn = component->Drawn();
            if (drawn == EDrawn::NO || drawn == EDrawn::CONTROL || drawn == EDrawn::RENDERER) continue;
            bool isOn = component->IsActiveAndEnabled();
            if (drawn == EDrawn::CANVAS) {
                if (!isOn && component->IsAlive()) return;  // hides all that is on it
                if (!isOn) continue;
                auto* own = static_cast<Canvas*>(component.get());
                if (root) controls.push_back({nullptr, nullptr, canvas, 0});
                root = root ? root : own;
                items.push_back({own, nullptr, root, surrounding, controls.size()});
            } else if (isOn && drawn == EDrawn::GROUP) {
                surroundings.push_back({surrounding, static_cast<CanvasGroup*>(component.get()), nullptr});
                surrounding = surroundings.size() - 1;
            } else if (isOn && drawn == EDrawn::MASK) {
                mask = object.GetComponent<RectTransform>().Get();
            }
        }
        bool hasCanvas = items.size() > canvas;

        for (auto& component : object._components) {
            EDrawn drawn = component->Drawn();
            if ((drawn != EDrawn::CONTROL && drawn != EDrawn::RENDERER) || !component->IsActiveAndEnabled()) continue;
            if (drawn == EDrawn::CONTROL) {
                if (root) controls.push_back({static_cast<Graphic*>(component.get()), nullptr, 0, surrounding});
                continue;
            }
            auto* renderer = static_cast<Renderer*>(component.get());
            if (root && renderer->IsAmongControls()) controls.push_back({nullptr, renderer, 0, surrounding});
            else items.push_back({nullptr, renderer, root, surrounding});
        }

        if (mask) {
            surroundings.push_back({surrounding, nullptr, mask});
            surrounding = surroundings.size() - 1;
        }
        for (int i = 0; i < object.transform->ChildCount(); ++i)
            Find(*object.transform->Child(i)->gameObject, root, surrounding);
        if (hasCanvas) items[canvas].lastControl = controls.size();
    }

    // Steps of a ten-thousandth: places that are meant to be equal differ by less after a few multiplications.
    static uint64_t RankOf(int layer, int sortingOrder, float z) {
        constexpr double STEPS = 10000, FARTHEST = INT32_MAX;
        double depth = std::isfinite(z) ? std::clamp(std::round(double(z) * STEPS), -FARTHEST, FARTHEST) : 0;
        return uint64_t(layer) << 56 | uint64_t(std::clamp(sortingOrder, -0x7fffff, 0x7fffff) + 0x800000) << 32 |
               uint64_t(FARTHEST - depth);
    }

    void Sort() {
        const auto rankOf = [](auto& drawn) {
            return RankOf(drawn.SortingLayerIndex(), drawn.sortingOrder, drawn.transform->ToWorld().origin.z);
        };
        for (Item& item : items) item.rank = item.canvas ? rankOf(*item.canvas) : rankOf(*item.renderer);
        auto isBehind = [this](uint32_t a, uint32_t b) {
            return items[a].rank != items[b].rank ? items[a].rank < items[b].rank : a < b;
        };
        if (!std::is_sorted(order.begin(), order.end(), isBehind)) std::sort(order.begin(), order.end(), isBehind);
    }

    void Surround(const DrawList& list) {
        surroundings[0].clip = list.WholePicture();
        for (size_t i = 1; i < surroundings.size(); ++i) {
            Surrounding& own = surroundings[i];
            const Surrounding& outer = surroundings[own.outer];
            own.alpha = outer.alpha * (own.group ? own.group->alpha : 1);
            own.clip = own.mask ? list.ClipWithin(outer.clip, own.mask->transform->ToWorld(), own.mask->GetRect())
                                : outer.clip;
        }
    }

    static bool IsSeen(const Item& item, const Camera* camera) {
        if (item.canvas && item.canvas != item.root && !item.canvas->overridesSorting)
            return false;  // among its root's
        if (item.renderer && !item.renderer->IsVisible()) return false;
        if (item.root && !item.root->IsShownBy(camera)) return false;
        return camera ? camera->layers >> (item.rank >> 56) & 1 : item.root != nullptr;
    }

    template <class Drawn, class... More>
    void Draw(DrawList& list, Drawn& drawn, size_t surrounding, const More&... more) const {
        const Surrounding& around = surroundings[surrounding];
        if (around.alpha <= 0 || around.clip.IsEmpty()) return;
        list.Start(drawn.material.Get(), sizeof...(more) ? 1 : around.alpha, around.clip);
        Guarded(drawn, "drawing", [&] { drawn.Draw(list, more...); });
    }

    void DrawControls(DrawList& list, const Item& canvas) const {
        list.StartCanvas();
        for (size_t i = canvas.firstControl; i < canvas.lastControl; ++i) {
            const Control& control = controls[i];
            if (control.graphic) {
                Draw(list, *control.graphic, control.surrounding, surroundings[control.surrounding].alpha);
            } else if (control.renderer) {
                if (control.renderer->IsVisible()) Draw(list, *control.renderer, control.surrounding);
            } else if (const Item& inner = items[control.innerCanvas]; inner.canvas->overridesSorting) {
                i = inner.lastControl - 1;
            }
        }
        list.EndCanvas();
    }

    void Draw(DrawList& list, const Camera* camera) {
        Sort();
        Surround(list);
        for (uint32_t i : order) {
            const Item& item = items[i];
            if (!IsSeen(item, camera)) continue;
            if (item.canvas) DrawControls(list, item);
            else Draw(list, *item.renderer, item.surrounding);
        }
    }
};

void DrawOrder::Draw(DrawList& list, const Camera* camera) {
    static auto* tree = new Tree;
    const RectTransform::Settled settled;
    if (std::exchange(_treeChanged, false)) tree->Find();
    tree->Draw(list, camera);
}
