#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/objects/Transform.h"

class Scene;

// A thing in a scene: a name, a place, and components that give it its look and its behaviour.
// An object owns its components and its children; it belongs to its parent or to its scene.
class GameObject final : public Object {
    std::unique_ptr<Transform> _place;

public:
    // A new object below a parent, or in the active scene.
    static Ref<GameObject> Create(std::string name = "GameObject", Transform* parent = nullptr);

    // Builds a whole tree before any of it wakes: references between its components are set by then, and the
    // root wakes before its children.
    static Ref<GameObject> Assemble(std::string name, Transform* parent, const std::function<void(GameObject&)>& build);

    // A copy of a live object with all below it; references into the copied tree point into the copy.
    static Ref<GameObject> Clone(const GameObject& original, Transform* parent = nullptr);

    // References read as none at once and the object leaves its parent; hooks and memory follow at the end of
    // the frame, so that code inside it comes to its end.
    static void Destroy(Ref<GameObject> object);
    static void Destroy(Ref<Component> component);
    static void Destroy(Ref<GameObject> object, double afterSeconds);
    static void DestroyNow(Ref<GameObject> object);  // its last hooks run inside the call

    // Active objects only, those that survive scene changes included.
    static Ref<GameObject> Find(std::string_view name);
    template <class T> static Ref<T> FindComponent(bool inactiveToo = false);
    template <class T> static std::vector<Ref<T>> FindComponents(bool inactiveToo = false);

    std::string name;
    std::string tag;
    Transform* const transform;

    GameObject* Parent() const;

    // An object is active when it and all its parents are switched on.
    void SetActive(bool active);
    bool IsActiveSelf() const { return _activeSelf; }
    bool IsActive() const { return _active; }

    // Answers derived classes and interfaces too; none when there is none.
    template <class T> Ref<T> GetComponent() const;
    template <class T> std::vector<Ref<T>> GetComponents() const;
    template <class T> Ref<T> GetComponentInParent() const;
    template <class T> Ref<T> GetComponentInChildren(bool inactiveToo = false) const;
    template <class T> std::vector<Ref<T>> GetComponentsInChildren(bool inactiveToo = false) const;
    std::vector<Component*> ComponentsBelow(bool inactiveToo) const;  // own ones first, the transforms left out

    // Own ones as they lie in memory, for what happens in every frame. They may come and go meanwhile.
    template <class Visit> void ForEachComponent(const Visit& visit) const;

    template <class T> Ref<T> AddComponent();
    template <class T> Ref<T> GetOrAddComponent();
    Ref<Component> AddComponent(std::string_view className);  // null for an unknown class

    // Kept when scenes change, with its children.
    void KeepAcrossScenes();

    explicit GameObject(std::string name);  // for the engine; everybody else calls Create
    ~GameObject() override;

private:
    friend class Blueprint;
    friend class Component;
    friend class ComponentSteps;
    friend class DrawOrder;
    friend class Graveyard;
    friend class Scene;
    friend class TemplateReader;
    friend class Transform;

    static std::vector<Component*> AllComponents(bool inactiveToo);
    static Ref<GameObject> Place(std::unique_ptr<GameObject> object, Transform* parent);

    using MakeComponent = std::unique_ptr<Component> (*)();
    Component* Attach(MakeComponent make);
    void Collect(bool inactiveToo, std::vector<Component*>& components) const;
    void CollectTree(std::vector<Ref<GameObject>>& tree);
    void WakeAll();
    void Wake(Component& component);
    void UpdateActive();
    void Enable(Component& component);
    void Disable(Component& component);

    // The end, in this order.
    void RetireAll();
    void Retire(Component& component);
    void RunLastHooks();
    static void RunLastHooks(Component& component);
    bool IsAnyPinned() const;
    bool FreeIfUnpinned(Component& component);

    static inline GameObject* _building = nullptr;  // a component under construction takes its object from here

    std::vector<std::unique_ptr<Component>> _components;
    bool _activeSelf = true;
    bool _active = false;
    bool _assembling = false;
    Scene* _scene = nullptr;  // set on root objects only
};

template <class T> Ref<T> GameObject::GetComponent() const {
    if constexpr (std::same_as<T, Transform>) {
        return transform;
    } else {
        for (auto& component : _components)
            if (component->IsAlive())
                if (T* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
}

template <class Visit> void GameObject::ForEachComponent(const Visit& visit) const {
    for (size_t i = 0; i < _components.size(); ++i)
        if (_components[i]->IsAlive()) visit(*_components[i]);
}

template <class T> std::vector<Ref<T>> GameObject::GetComponents() const {
    std::vector<Ref<T>> found;
    for (auto& component : _components)
        if (component->IsAlive())
            if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    return found;
}

template <class T> Ref<T> GameObject::GetComponentInParent() const {
    for (const GameObject* object = this; object; object = object->Parent())
        if (auto found = object->GetComponent<T>()) return found;
    return nullptr;
}

template <class T> Ref<T> GameObject::GetComponentInChildren(bool inactiveToo) const {
    for (Component* component : ComponentsBelow(inactiveToo))
        if (T* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
}

template <class T> std::vector<Ref<T>> GameObject::GetComponentsInChildren(bool inactiveToo) const {
    std::vector<Ref<T>> found;
    for (Component* component : ComponentsBelow(inactiveToo))
        if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
    return found;
}

template <class T> Ref<T> GameObject::FindComponent(bool inactiveToo) {
    for (Component* component : AllComponents(inactiveToo))
        if (T* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
}

template <class T> std::vector<Ref<T>> GameObject::FindComponents(bool inactiveToo) {
    std::vector<Ref<T>> found;
    for (Component* component : AllComponents(inactiveToo))
        if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
    return found;
}

template <class T> Ref<T> GameObject::AddComponent() {
    return static_cast<T*>(Attach([]() -> std::unique_ptr<Component> { return std::make_unique<T>(); }));
}

template <class T> Ref<T> GameObject::GetOrAddComponent() {
    auto component = GetComponent<T>();
    return component ? component : AddComponent<T>();
}

template <class T> Ref<T> Component::GetComponent() const { return gameObject->GetComponent<T>(); }

template <class T> Ref<T> Component::AddComponent() { return gameObject->AddComponent<T>(); }
