#pragma once

#include <string_view>

#include "engine/objects/Component.h"

// Searches below an object that may also find that object itself. Null when nothing fits.
namespace UIExtension {

// Where a search begins.
struct Root {
    Root(const Component& component) : transform(*component.transform) {}
    Root(const GameObject& object) : transform(*object.transform) {}
    Transform& transform;
};

Ref<GameObject> FindObject(Root root, std::string_view hierarchyPath);  // "Panel/Text", or the root's own name

template <class T> Ref<T> FindComponent(Root root, std::string_view hierarchyPath) {
    const auto object = FindObject(root, hierarchyPath);
    return object ? object->GetComponent<T>() : nullptr;
}

// Ignoring case it looks at all descendants, depth first; otherwise the name is a path.
Transform* FindFirstChild(Root root, std::string_view childName, bool ignoreCase);

}  // namespace UIExtension
