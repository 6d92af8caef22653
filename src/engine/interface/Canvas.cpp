#include "engine/interface/Canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/Screen.h"
#include "engine/drawing/SortingLayer.h"
#include "engine/interface/CanvasScaler.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/TemplateReading.h"
#include "engine/values/Fields.h"

COMPONENT(Canvas);

Canvas::Canvas() : _rect(gameObject->GetOrAddComponent<RectTransform>().Get()) {
    _rect->_canvas = this;
    RectTransform::Arranging().push_back(_rect);
}

Canvas::~Canvas() {
    if (!transform->_rect) return;  // that went first
    _rect->_canvas = nullptr;
    if (!_rect->_group) std::erase(RectTransform::Arranging(), _rect);
}

void Canvas::SetSortingLayer(std::string_view name) { _sortingLayer = SortingLayer::IndexOf(name); }
std::string_view Canvas::GetSortingLayer() const { return SortingLayer::NameOf(_sortingLayer); }
void Canvas::SetCamera(Ref<Camera> camera) { _camera = camera; }

Canvas& Canvas::Root() const {
    Canvas* root = _rect->_canvas;
    for (const Transform* place = transform->_parent; place; place = place->_parent)
        if (place->_rect && place->_rect->_canvas) root = place->_rect->_canvas;
    return *root;
}

Ref<Camera> Canvas::SeenBy() const {
    const Canvas& root = Root();
    return root._camera || !root.standsInWorld ? root._camera : Camera::Main();
}

bool Canvas::IsShownBy(const Camera* camera) const {
    const Canvas& root = Root();
    return root.standsInWorld && !root._camera ? camera != nullptr : root._camera == camera;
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
    if (standsInWorld || TemplateReading::IsGoingOn()) return;
    const CanvasScaler* scaler = _rect->_scaler;
    Fitted now{_camera.Get(),
               {},
               {},
               0,
               0,
               Screen::Width(),
               Screen::Height(),
               {},
               0,
               transform->_parent,
               _rect->Pivot(),
               _rect->SizeNow(),
               transform->LocalPositionNow(),
               transform->_scale};
    if (_camera) {
        now.cameraPlace = _camera->transform->ToWorld().origin;
        now.cameraRight = _camera->transform->ToWorld().right;
        now.cameraSize = _camera->size;
        now.fieldOfView = _camera->perspective ? _camera->fieldOfView : 0;
    }
    if (scaler) now.reference = scaler->reference, now.match = scaler->match;
    if (now == _fitted) return;

    const Rect view = View();
    float unit = 1;  // of the canvas, in the world
    if (scaler) {
        unit = std::pow(view.width / scaler->reference.x, 1 - scaler->match) *
               std::pow(view.height / scaler->reference.y, scaler->match);
    } else if (!_camera) {
        unit = view.height / Screen::DESIGN_HEIGHT;
    }
    if (!(unit > 0) || !std::isfinite(unit)) return;

    _rect->SetSizeDelta(view.Size() / unit);
    const Vector2 pivot = _rect->Pivot();
    transform->SetPosition({view.x + view.width * pivot.x, view.y + view.height * pivot.y, transform->Position().z});
    const Vector3 outer = transform->Parent() ? transform->Parent()->Scale() : Vector3(1, 1, 1);
    transform->SetLocalScale({unit / outer.x, unit / outer.y, unit / outer.z});
    now.size = _rect->SizeNow();
    now.place = transform->LocalPositionNow();
    now.scale = transform->_scale;
    _fitted = now;
}

void Canvas::Describe(Fields& field) {
    std::string layer(GetSortingLayer());
    field("sortingLayer", layer);
    FIELDS(field, sortingOrder, overridesSorting, takesTouches, standsInWorld, pixelPerfect, _camera);
    SetSortingLayer(layer);
}
