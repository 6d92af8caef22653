#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <vector>

#include "engine/objects/Component.h"

// The component classes by name, for templates and for whoever opens a screen by its class. Each class enters
// itself, in its own source file:
//
//   COMPONENT(PopupNotice);
//
// Names in a template may differ from these in letter case.
class ComponentClasses {
public:
    template <class T> static bool Add(std::string_view name) {
        static_assert(std::is_base_of_v<Component, T>, "only a class derived from Component can be entered");
        Enter(name, typeid(T), [] { return std::unique_ptr<Component>(std::make_unique<T>()); });
        return true;
    }

    static bool Has(std::string_view name);
    static std::string_view NameOf(const std::type_info& type);  // "" for an unknown one
    static const std::type_info* TypeOf(std::string_view name);  // null for an unknown one

private:
    friend class GameObject;
    using Make = std::unique_ptr<Component> (*)();
    static void Enter(std::string_view name, const std::type_info& type, Make make);
    static Make Find(std::string_view name);
};

#define COMPONENT(Class) [[maybe_unused]] static const bool is##Class##Known = ComponentClasses::Add<Class>(#Class)
