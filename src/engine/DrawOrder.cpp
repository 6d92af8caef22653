/*
 * Draws the active renderers of the scene from back to front. The scene is walked only after the
 * tree has changed; ranks are worked out anew at each draw, because layers, orders and depths may
 * change without that. The items hold plain pointers, so a renderer that goes or is switched must
 * mark the tree as changed before the next draw.
 */
#include "engine/DrawOrder.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Guard.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"

// Canvases are drawn as soon as they are there.
struct DrawOrder::Tree {
    struct Item {
        Renderer* renderer;
        uint64_t rank = 0;                   // layer, order and z
    };
    std::vector<Item> items;                 // in the order of the tree
    std::vector<uint32_t> order;             // of the items, from back to front

    void Find() {
        items.clear();
        Scene::ForEachRoot([this](GameObject& root) { Find(root); });
        order.resize(items.size());
        for (size_t i = 0; i < order.size(); ++i) order[i] = uint32_t(i);
    }

    void Find(GameObject& object) {
        // An inactive object hides everything below it too, so its children are not visited.
        if (!object.IsActive()) return;
        for (auto& component : object._components)
            if (component->Drawn() == Component::EDrawn::RENDERER && component->IsActiveAndEnabled())
                items.push_back({static_cast<Renderer*>(component.get())});
        for (int i = 0; i < object.transform->ChildCount(); ++i) Find(*object.transform->Child(i)->gameObject);
    }

    // Steps of a ten-thousandth: places that are meant to be equal differ by less after a few multiplications.
    static uint64_t RankOf(int layer, int sortingOrder, float z) {
        constexpr double STEPS = 10000, FARTHEST = INT32_MAX;
        double depth = std::isfinite(z) ? std::clamp(std::round(double(z) * STEPS), -FARTHEST, FARTHEST) : 0;
        // Eight bits of layer, 24 of order, 32 of depth. The order is shifted to 1 to 16777215 to
        // stay positive. Depth is subtracted, so what is farther ranks lower and is drawn earlier:
        // z 1.5 gives 2147483647 - 15000.
        return uint64_t(layer) << 56 | uint64_t(std::clamp(sortingOrder, -0x7fffff, 0x7fffff) + 0x800000) << 32 |
               uint64_t(FARTHEST - depth);
    }

    void Draw(DrawList& list, const Camera* camera) {
        for (Item& item : items)
            item.rank = RankOf(item.renderer->SortingLayerIndex(), item.renderer->sortingOrder,
                               item.renderer->transform->ToWorld().origin.z);
        auto isBehind = [this](uint32_t a, uint32_t b) {
            // Equal ranks fall back to the order of the tree, which std::sort alone would not
            // keep.
            return items[a].rank != items[b].rank ? items[a].rank < items[b].rank : a < b;
        };
        // The order of the last draw is kept, so a scene at rest needs only the check.
        if (!std::is_sorted(order.begin(), order.end(), isBehind)) std::sort(order.begin(), order.end(), isBehind);
        for (uint32_t i : order) {
            Renderer& renderer = *items[i].renderer;
            if (!camera || !renderer.IsVisible() || !(camera->layers >> renderer.SortingLayerIndex() & 1)) continue;
            list.Start(renderer.material.Get(), 1, list.WholePicture());
            Guarded(renderer, "drawing", [&] { renderer.Draw(list); });
        }
    }
};

void DrawOrder::Draw(DrawList& list, const Camera* camera) {
    static auto* tree = new Tree;
    // The mark is cleared before the walk, so a change made during it is not lost.
    if (std::exchange(_treeChanged, false)) tree->Find();
    tree->Draw(list, camera);
}
