#pragma once

#include <algorithm>
#include <vector>

#include "world/objects/MapSlices.h"
#include "world/objects/WorldObject.h"

// One look over a slicing: which slices the camera sees and which it has left since the last look, and which objects
// are to move or rest because of it. Its lists keep their memory from pass to pass.
class CullingPass {
public:
    // Fills inView from the slices in view, and calls onLeft with everything in those that have gone out of it. What
    // lies in several slices comes once for each.
    template <class T, class OnLeft>
    void Begin(const Slicing<T>& slicing, Rect view, std::vector<T>& inView, const OnLeft& onLeft) {
        _curOverapedRectList.clear();
        inView.clear();
        for (const auto& [slice, items] : slicing) {
            if (!MapSlices::Overlaps(slice, view)) continue;
            _curOverapedRectList.push_back(slice);
            inView.insert(inView.end(), items.begin(), items.end());
        }
        for (const Rect& slice : _prevOverapedRectList) {
            if (std::ranges::count(_curOverapedRectList, slice) > 0) continue;
            if (const std::vector<T>* items = slicing.Find(slice)) std::ranges::for_each(*items, onLeft);
        }
    }

    void Mark(Ref<WorldObject> object, bool isShown);   // the last mark of an object counts; null is passed over
    void End(WorldObject::EBuildingCreationType type);  // those that are shown also get their buildings

private:
    std::vector<Rect> _prevOverapedRectList, _curOverapedRectList;
    std::vector<Ref<WorldObject>> _shown, _hidden;
};
