/*
 * Fits a canvas to the view it fills and converts points between window and world. Which view that
 * is depends on the outermost canvas, whose camera decides for those inside it. The canvas and its
 * RectTransform point at each other, and the destructor has to undo this.
 */
#include "engine/Canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/CanvasScaler.h"
#include "engine/ComponentClasses.h"
#include "engine/Fields.h"
#include "engine/Screen.h"
#include "engine/SortingLayer.h"

static const bool canvasEntered = ComponentClasses::Add<Canvas>("Canvas");

Canvas::Canvas() : _rect(gameObject->GetOrAddComponent<RectTransform>().Get()) {
    _rect->_canvas = this;
    RectTransform::Arranging().push_back(_rect);
}

Canvas::~Canvas() {
    if (transform->_rect) transform->_rect->_canvas = nullptr;       // else that went first
}

void Canvas::SetSortingLayer(std::string_view name) { _sortingLayer = SortingLayer::IndexOf(name); }
std::string_view Canvas::GetSortingLayer() const { return SortingLayer::NameOf(_sortingLayer); }
void Canvas::SetCamera(Ref<Camera> camera) { _camera = camera; }

// Walks up to the top without stopping early, so the last canvas found is the outermost. With none
// above, it is this one.
Canvas& Canvas::Root() const {
    Canvas* root = _rect->_canvas;
    for (const Transform* place = transform->_parent; place; place = place->_parent)
        if (place->_rect && place->_rect->_canvas) root = place->_rect->_canvas;
    return *root;
}

Ref<Camera> Canvas::SeenBy() const {
    const Canvas& root = Root();
    // A root without a camera that doesn't stand in the world yields none, and callers then count
    // in window pixels. One that stands in the world falls back to the main camera.
    return root._camera || !root.standsInWorld ? root._camera : Camera::Main();
}

bool Canvas::IsShownBy(const Camera* camera) const {
    const Canvas& root = Root();
    return root._camera == camera || (camera && root.standsInWorld && !root._camera);
}

Rect Canvas::View() const {
    if (const auto camera = SeenBy()) return camera->View();
    return {0, 0, float(Screen::Width()), float(Screen::Height())};
}

Vector2 Canvas::ScreenToWorld(Vector2 point) const {
    const auto camera = SeenBy();
    return camera ? Vector2(camera->ScreenToWorld(point)) : point;
}

Vector2 Canvas::WorldToScreen(Vector2 point) const {
    const auto camera = SeenBy();
    return camera ? camera->WorldToScreen(point) : point;
}

void Canvas::Fit() {
    if (standsInWorld) return;
    const Rect view = View();
    const auto scaler = GetComponent<CanvasScaler>();
    float unit = 1;                              // of the canvas, in the world
    if (scaler) {
        // For a view of 1600 x 600 and a reference of 800 x 600 the ratios are 2 and 1: match 0
        // gives 2, match 1 gives 1, and 0.5 about 1.41.
        unit = std::pow(view.width / scaler->reference.x, 1 - scaler->match) *
               std::pow(view.height / scaler->reference.y, scaler->match);
    } else if (!_camera) {
        unit = view.height / Screen::DESIGN_HEIGHT;
    }
    // Also catches NaN. A view without height, for example, leaves the canvas as it was last
    // fitted.
    if (!(unit > 0) || !std::isfinite(unit)) return;

    _rect->SetSizeDelta(view.Size() / unit);
    const Vector2 pivot = _rect->Pivot();
    const Vector3 place(view.x + view.width * pivot.x, view.y + view.height * pivot.y, transform->Position().z);
    if (transform->Position() != place) transform->SetPosition(place);
    const Vector3 outer = transform->Parent() ? transform->Parent()->Scale() : Vector3(1, 1, 1);
    // The parent's scale is divided out, so that the scale in the world is the unit: 3 under a
    // parent of 2 gives 1.5.
    const Vector3 scale(unit / outer.x, unit / outer.y, unit / outer.z);
    if (transform->LocalScale() != scale) transform->SetLocalScale(scale);
}

void Canvas::Describe(Fields& field) {
    std::string layer(GetSortingLayer());
    field("sortingLayer", layer);
    field("sortingOrder", sortingOrder);
    field("overridesSorting", overridesSorting);
    field("takesTouches", takesTouches);
    field("standsInWorld", standsInWorld);
    field("pixelPerfect", pixelPerfect);
    field("camera", _camera);
    // Set last, since the field may have put another name into the local copy.
    SetSortingLayer(layer);
}
