#include "ui/input/PinchZoom.h"

#include <algorithm>

#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(PinchZoom);

void PinchZoom::ApplyZoom() {
    const auto& touches = Input::Touches();
    const auto camera = Camera::Main();
    if (touches.size() != 2 || !camera) return;
    const Vector2 now = touches[0].position - touches[1].position;
    const Vector2 before = now - (touches[0].delta - touches[1].delta);
    camera->size = std::max(SMALLEST_SIZE, camera->size + (before.Length() - now.Length()) * orthoZoomSpeed);
}
