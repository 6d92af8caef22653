#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/objects/Component.h"

// Single instances by type, made on first use: plain objects, or components on an object of their own that
// survives scene changes. All of them end when the game goes back to its title, so nobody keeps one.
class QorSingletonManager {
public:
    template <class T> static T& Get() { return *static_cast<T*>(Find(typeid(T), &Make<T>)); }
    template <class T> static bool Has() { return Find(typeid(T), nullptr) != nullptr; }
    template <class T> static void Remove() { Remove(typeid(T)); }
    static void RemoveAll();

private:
    struct Instance {
        std::shared_ptr<void> plain;
        Ref<Component> component;
        void* address = nullptr;
    };

    template <class T> static Instance Make() {
        if constexpr (std::derived_from<T, Component>) {
            T* made = MakeObject(typeid(T))->AddComponent<T>().Get();
            return {nullptr, made, made};
        } else {
            auto made = std::make_shared<T>();
            return {made, nullptr, made.get()};
        }
    }

    static Ref<GameObject> MakeObject(const std::type_info& type);
    static void* Find(std::type_index type, Instance (*make)());
    static void Remove(std::type_index type);
};
