#pragma once

#include <concepts>
#include <string_view>

#include "engine/Log.h"
#include "engine/objects/Component.h"

class Camera;
class RectTransform;

// Finds parts of a screen that somebody else has built, and fits upright ones to the window.
namespace QORExtension {

// The object at a path below, or one of its components; "" is the object itself. Null without a word when there is no
// such object: parts may be missing.
template <class T> Ref<T> Get(const Transform& node, std::string_view path = "") {
    const Transform* place = path.empty() ? &node : node.Find(path);
    if (!place) return nullptr;
    if constexpr (std::same_as<T, GameObject>) {
        return place->gameObject;
    } else {
        const auto component = place->gameObject->GetComponent<T>();
        if (!component) Log::Warning("컴포넌트 할당 실패");
        return component;
    }
}
template <class T> Ref<T> Get(const GameObject& object, std::string_view path = "") {
    return Get<T>(*object.transform, path);
}
template <class T> Ref<T> Get(const Component& part, std::string_view path = "") {
    return Get<T>(*part.transform, path);
}

// In a window that is narrower than the standard, so much that its whole width is seen. A wider one changes nothing.
void SetResolution(Camera& camera, float standardWidth = 640, float standardHeight = 1136);
void SetResolution(RectTransform& area, float standardWidth = 640, float standardHeight = 1136);

}  // namespace QORExtension
