/*
 * Walks the active objects of the scene from the roots down and keeps the best control met so far.
 * Surroundings go down by value, so what a canvas or group changes holds for its own branch and
 * not for its siblings. Enter works out the depth of a canvas, IsWanted applies the purpose, and
 * Visit compares depths: a control at an equal or greater depth replaces the earlier find, so the
 * order of the walk decides within one canvas.
 */
#include "engine/templates/ControlSearch.h"

#include <algorithm>

#include "engine/drawing/SortingLayer.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Graphic.h"
#include "engine/objects/Scene.h"

Ref<Graphic> ControlSearch::At(Vector2 screenPoint, EFor purpose) {
    const RectTransform::Settled settled;
    ControlSearch search;
    search._purpose = purpose;
    search._point = screenPoint;
    for (const RectTransform* rect : RectTransform::Arranging())
        for (const Transform* place = rect->_canvas ? rect->transform : nullptr; place; place = place->_parent)
            search._waysToCanvases.push_back(place);
    // Sorted for the binary search in Visit. An object that leads to several canvases is listed
    // several times, which does no harm there.
    std::ranges::sort(search._waysToCanvases);
    Scene::ForEachRoot([&](GameObject& root) { search.Visit(root, {}); });
    return search._found;
}

// False when nothing on it is shown.
bool ControlSearch::Enter(const Canvas& canvas, Surroundings& around) const {
    if (!canvas.IsEnabled()) return false;
    // A nested canvas without a sorting of its own keeps the depth of the outer one, and takes
    // touches only if both do.
    const bool isItem = !around.canvas || canvas.overridesSorting;
    around.takesTouches = canvas.takesTouches && (isItem || around.takesTouches);
    if (!around.canvas) {
        const auto camera = canvas.SeenBy();
        around.canvas = &canvas;
        around.world = canvas.ScreenToWorld(_point);
        // Compared before all other members of Depth, so a canvas without a camera beats one with
        // a camera of any depth.
        around.depth.liesOverAll = !camera;
        around.depth.camera = camera ? camera->depth : 0;
    }
    if (isItem) {
        around.depth.layer = SortingLayer::IndexOf(canvas.GetSortingLayer());
        around.depth.order = canvas.sortingOrder;
        // Turned round so that greater means nearer: a canvas at z = -5 gets 5 and lies before one
        // at 0.
        around.depth.nearness = -canvas.transform->ToWorld().origin.z;
    }
    return true;
}

bool ControlSearch::IsWanted(const Graphic& control, const Surroundings& around) const {
    if (_purpose == EFor::EYES) return control.color.a > 0;
    return control.takesTouches && around.takesTouches;
}

void ControlSearch::Visit(const GameObject& object, Surroundings around) {
    if (!object.IsActive()) return;
    if (!around.canvas && !std::ranges::binary_search(_waysToCanvases, object.transform)) return;
    Graphic* control = nullptr;
    const RectTransform* window = nullptr;
    bool isShown = true;
    object.ForEachComponent([&](Component& component) {
        // Asked before the check for disabled components, because a disabled canvas hides all that
        // is below it, while other disabled components are just passed over.
        if (component.Drawn() == Component::EDrawn::CANVAS) isShown = Enter(static_cast<Canvas&>(component), around);
        if (!component.IsEnabled()) return;
        switch (component.Drawn()) {
            case Component::EDrawn::GROUP: around.isOpen &= static_cast<CanvasGroup&>(component).blocksTouches; break;
            case Component::EDrawn::CONTROL: control = static_cast<Graphic*>(&component); break;
            case Component::EDrawn::MASK: window = object.transform->_rect; break;
            default: break;
        }
    });
    if (!isShown || (!around.isOpen && _purpose == EFor::TOUCHES)) return;

    if (control && around.canvas && IsWanted(*control, around) && around.depth >= _depth &&
        control->GetRect().ContainsNow(around.world)) {
        _found = control;
        _depth = around.depth;
    }
    // A mask cuts off what is below its object, but not the control on the object itself, which
    // was tested above.
    if (window && !window->ContainsNow(around.world)) return;
    for (const auto& child : object.transform->_children) Visit(*child, around);
}
