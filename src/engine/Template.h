#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/Asset.h"
#include "engine/GameObject.h"

// A tree of named objects with their components, from which copies are made. Templates are text files of the
// content or of a bundle, and scenes are templates too; some are built by the game's code.
class Template : public Asset {
public:
    // Without regard to letter case, without ending. None when missing.
    static Ref<Template> Load(std::string_view path);
    // The same for a screen of a known class: when no file exists, a stand-in is laid out from the class's
    // fields, with every control present and named.
    template <class T> static Ref<Template> LoadFor(std::string_view path) { return LoadFor(path, typeid(T)); }
    static Ref<Template> LoadFor(std::string_view path, const std::type_info& type);
    // One that code builds; it fills the root given to it.
    static void Register(std::string_view path, std::function<void(GameObject& root)> build);

    // A copy; its Awake has run when the call returns.
    Ref<GameObject> Instantiate(Transform* parent = nullptr) const;
    template <class T> Ref<T> Instantiate(Transform* parent = nullptr) const;

    static Ref<Template> FromText(std::string name, std::string_view text);      // none when unreadable

private:
    std::function<void(GameObject& root)> _build;
};

template <class T>
Ref<T> Template::Instantiate(Transform* parent) const {
    auto object = Instantiate(parent);
    return object ? object->GetOrAddComponent<T>() : nullptr;
}
