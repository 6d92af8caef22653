#include "engine/drawing/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SortingLayer.h"
#include "engine/drawing/TextureImage.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

namespace {

COMPONENT(Camera);

std::vector<Ref<Camera>>& Cameras() {
    static auto* cameras = new std::vector<Ref<Camera>>;
    return *cameras;
}

// The world as seen from an object: its scale doesn't matter.
Matrix FromObject(const Transform& object) {
    Matrix place = Matrix::Rotation(object.Angles());
    place.origin = object.Position();
    return place;
}

float HalfHeightAtOne(float fieldOfView) { return std::tan(ToRadians(std::clamp(fieldOfView, 1.0f, 179.0f) / 2)); }

}  // namespace

Ref<Camera> Camera::Main() {
    Ref<Camera> first;
    for (const auto& camera : Cameras()) {
        if (!camera || camera->target) continue;
        if (camera->gameObject->tag == "MainCamera") return camera;
        if (!first) first = camera;
    }
    return first;
}

const std::vector<Ref<Camera>>& Camera::InUse() {
    auto& cameras = Cameras();
    std::erase(cameras, nullptr);
    auto isEarlier = [](const Ref<Camera>& a, const Ref<Camera>& b) { return a->depth < b->depth; };
    if (!std::is_sorted(cameras.begin(), cameras.end(), isEarlier))
        std::stable_sort(cameras.begin(), cameras.end(), isEarlier);
    return cameras;
}

void Camera::OnEnable() { Cameras().push_back(this); }
void Camera::OnDisable() { std::erase(Cameras(), this); }

void Camera::SeeOnly(std::string_view sortingLayers) {
    layers = 0;
    for (const std::string& name : Text::Split(sortingLayers, ",")) layers |= 1u << SortingLayer::IndexOf(name);
}

const DrawList& Camera::Collect(int width, int height) {
    _list.Clear(ViewFor(width, height));
    DrawOrder::Draw(_list, this);
    return _list;
}

void Camera::CollectForTarget() {
    Texture::Image& image = *target->GetImage();
    _changes.Start(image.width, image.height);
    _changes.AddBehind(background);
    _changes.Add(Collect(image.width, image.height), _list.Batches());
    if (!_changes.Take(1).empty()) image.NoteChange();
}

void Camera::Paint() const {
    if (clears) DrawingDevice::Clear(background);
    DrawingDevice::Draw(_list, _list.Batches());
}

DrawList::View Camera::ViewFor(int width, int height) const {
    Vector2 middle{float(width) / 2, float(height) / 2};
    float scale = middle.y / (perspective ? HalfHeightAtOne(fieldOfView) : std::max(size, 0.001f));
    Matrix pixels{{scale, 0, 0}, {0, -scale, 0}, {0, 0, 1}, perspective ? Vector3() : Vector3(middle)};
    return {pixels * FromObject(*transform).Inverse(), perspective, middle, width, height};
}

Vector3 Camera::ScreenToWorld(Vector2 point) const {
    float width = float(Screen::Width()), height = float(Screen::Height());
    Vector2 within{(point.x - width / 2) / (height / 2), (point.y - height / 2) / (height / 2)};
    Matrix place = FromObject(*transform);
    if (!perspective) {
        Vector3 world = place.Point(Vector2(within * size));
        return {world.x, world.y, 0};
    }
    // Along the line of sight to where z is 0.
    Vector3 sight = place.Direction({within * HalfHeightAtOne(fieldOfView), 1});
    float distance = sight.z != 0 ? -place.origin.z / sight.z : 0;
    Vector3 world = place.origin + sight * distance;
    return {world.x, world.y, 0};
}

Vector2 Camera::WorldToScreen(Vector3 point) const {
    DrawList::View view = ViewFor(Screen::Width(), Screen::Height());
    Vector2 pixel = view.At(point);
    return {pixel.x, float(Screen::Height()) - pixel.y};
}

Rect Camera::View() const {
    float width = float(Screen::Width()), height = float(Screen::Height());
    Vector2 low(INFINITY, INFINITY), high = -low;
    for (Vector2 corner : {Vector2{0, 0}, Vector2{width, 0}, Vector2{0, height}, Vector2{width, height}}) {
        Vector2 world = ScreenToWorld(corner);
        low = {std::min(low.x, world.x), std::min(low.y, world.y)};
        high = {std::max(high.x, world.x), std::max(high.y, world.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Ref<Texture> Camera::Render(int width, int height) {
    const auto texture = Texture::CreateTarget(width, height);
    if (!Screen::IsOpen()) return texture;
    Collect(texture->Width(), texture->Height());
    DrawingDevice::DrawInto(*texture->GetImage(), [this] { Paint(); });
    return texture;
}

void Camera::Describe(Fields& field) {
    FIELDS(field, size, depth, background, clears, perspective, fieldOfView, layers);
    std::string seen;
    field("sees", seen);
    if (!seen.empty()) SeeOnly(seen);
}
