/*
 * Builds, wakes, switches and ends the objects of a scene. Place hands a new object to its owner;
 * UpdateActive then carries the active state down the tree and calls OnEnable or OnDisable where
 * it changes. Assemble holds Awake and OnEnable back until the tree is complete. Destruction
 * retires the tree at once and leaves the last hooks and the freeing to Graveyard. Hooks may add,
 * switch or destroy objects, so the loops that call them go by index or by Ref.
 */
#include "engine/objects/GameObject.h"

#include <algorithm>

#include "engine/Guard.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/ComponentSteps.h"
#include "engine/objects/Graveyard.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Blueprint.h"

// _building must point here before the Transform is made, which as a component takes its object
// from it. _place is declared first in the class, so this happens before the other members are
// set.
GameObject::GameObject(std::string name)
    : _place((_building = this, std::make_unique<Transform>())), name(std::move(name)), transform(_place.get()) {
    _building = nullptr;
}

GameObject::~GameObject() = default;

Ref<GameObject> GameObject::Place(std::unique_ptr<GameObject> object, Transform* parent) {
    GameObject* placed = object.get();
    if (parent) {
        placed->transform->_parent = parent;
        // Below a parent that is still being assembled, the new object waits for the same WakeAll.
        placed->_assembling |= parent->gameObject->_assembling;
        parent->_children.push_back(std::move(object));
        if (!parent->IsAlive()) placed->RetireAll();  // below a destroyed object nothing lives
    } else {
        placed->_scene = &Scene::Active();
        placed->_scene->_roots.push_back(std::move(object));
    }
    return placed;
}

Ref<GameObject> GameObject::Create(std::string name, Transform* parent) {
    GameObject* outer = _building;
    auto object = Place(std::make_unique<GameObject>(std::move(name)), parent);
    // The constructor left _building at null; a component whose constructor creates an object
    // still needs its own there.
    _building = outer;
    if (object) object->UpdateActive();
    return object;
}

Ref<GameObject> GameObject::Assemble(std::string name, Transform* parent,
                                     const std::function<void(GameObject&)>& build) {
    GameObject* outer = _building;
    auto made = std::make_unique<GameObject>(std::move(name));
    _building = outer;
    made->_assembling = true;
    auto object = Place(std::move(made), parent);
    if (!object) return nullptr;
    Guarded(*object, "building an object", [&] { build(*object); });
    if (object && !(parent && parent->gameObject->_assembling)) object->WakeAll();  // else it wakes with the whole
    return object;
}

void GameObject::CollectTree(std::vector<Ref<GameObject>>& tree) {
    tree.emplace_back(this);
    // Cleared in the whole tree before the first Awake, so a component added by an Awake wakes at
    // once instead of being missed.
    _assembling = false;
    for (auto& child : transform->_children) child->CollectTree(tree);
}

void GameObject::WakeAll() {
    std::vector<Ref<GameObject>> tree;
    CollectTree(tree);
    for (auto& object : tree) {
        if (!object) continue;  // an earlier Awake destroyed it
        for (size_t i = 0; object && i < object->_components.size(); ++i) object->Wake(*object->_components[i]);
    }
    // Only now can OnEnable run, with the Awakes of the tree behind it.
    if (IsAlive()) UpdateActive();
}

void GameObject::Wake(Component& component) {
    if (component._awake || !component.IsAlive()) return;
    component._awake = true;
    Guarded(component, "Awake", [&] { component.Awake(); });
}

Component* GameObject::Attach(MakeComponent make) {
    GameObject* outer = std::exchange(_building, this);
    auto component = make();
    _building = outer;
    Component* attached = component.get();
    attached->_makeAnother = make;
    _components.push_back(std::move(component));
    if (!IsAlive()) attached->Retire();
    if (_assembling || !IsAlive()) return attached;
    Wake(*attached);
    if (_active && attached->_enabled) Enable(*attached);
    return attached;
}

Ref<Component> GameObject::AddComponent(std::string_view className) {
    const auto make = ComponentClasses::Find(className);
    return make ? Attach(make) : nullptr;
}

Ref<GameObject> GameObject::Clone(const GameObject& original, Transform* parent) {
    const Blueprint plan({&original});
    return Assemble(original.name, parent, [&](GameObject& copy) { plan.Fill(copy); });
}

GameObject* GameObject::Parent() const { return transform->Parent() ? transform->Parent()->gameObject : nullptr; }

void GameObject::SetActive(bool active) {
    _activeSelf = active;
    UpdateActive();
}

void GameObject::UpdateActive() {
    if (_assembling) return;
    const Transform* parent = transform->_parent;
    bool active = _activeSelf && IsAlive() && (!parent || parent->gameObject->_active);
    // If nothing changes here, nothing changes below, so the subtree is left alone.
    if (active == _active) return;
    _active = active;
    // A hook may switch the object back; the nested call has then seen to the components, and this
    // loop must stop.
    for (size_t i = 0; i < _components.size() && _active == active; ++i) {
        Component& component = *_components[i];
        if (!active) {
            Routines::StopAll(component);
            Disable(component);
        } else if (component._enabled) {
            Enable(component);
        }
    }
    // Children may come and go meanwhile. The list is used again and again, since objects of pools are switched all the
    // time.
    static std::vector<Ref<Transform>> walked;
    // Nested calls share the list like a stack: if first is 0 and there are 3 children, they take
    // 0 to 2, a child's own start at 3, and its call cuts the list back to 3. Refs let destroyed
    // children be skipped.
    const size_t first = walked.size();
    for (auto& child : transform->_children) walked.push_back(child->transform);
    for (size_t i = first, end = walked.size(); i < end; ++i)
        if (Transform* child = walked[i].Get()) child->gameObject->UpdateActive();
    walked.resize(first);
}

void GameObject::Enable(Component& component) {
    if (component._running || !component.IsAlive()) return;
    component._running = true;
    // It joins the steps before the hook, so an OnEnable that switches it off again finds it there
    // to remove.
    ComponentSteps::Add(component);
    Guarded(component, "OnEnable", [&] { component.OnEnable(); });
}

void GameObject::Disable(Component& component) {
    if (!component._running) return;
    component._running = false;
    ComponentSteps::Remove(component);
    Guarded(component, "OnDisable", [&] { component.OnDisable(); });
}

void GameObject::Destroy(Ref<GameObject> object) {
    // Detach hands over the ownership, which goes to Graveyard. A second call finds the Ref none
    // and does nothing.
    if (object) Graveyard::Bury(object->transform->Detach());
}

void GameObject::Destroy(Ref<Component> component) {
    if (!component) return;
    // An object cannot be without its transform, so destroying that destroys the object.
    if (component.Get() == component->transform) Destroy(Ref<GameObject>(component->gameObject));
    else Graveyard::Bury(*component);
}

void GameObject::Destroy(Ref<GameObject> object, double afterSeconds) {
    // The timer hangs on the transform, so it is cancelled if the object is retired earlier.
    if (object) Routines::Invoke(*object->transform, afterSeconds, [object] { Destroy(object); });
}

void GameObject::DestroyNow(Ref<GameObject> object) {
    Destroy(object);
    // Runs the hooks of all that waits, not just of this object; the memory still goes only in
    // Release.
    Graveyard::RunHooks();
}

// _running and _awake stay as they are, since RunLastHooks reads from them which hooks are still
// due.
void GameObject::Retire(Component& component) {
    Routines::StopAll(component);
    Routines::CancelInvokes(component);
    ComponentSteps::Remove(component);
    static_cast<Object&>(component).Retire();
}

void GameObject::RetireAll() {
    // The cast is needed because Retire(Component&) hides the Retire of the base class.
    static_cast<Object*>(this)->Retire();
    Retire(*transform);
    for (auto& component : _components) Retire(*component);
    for (auto& child : transform->_children) child->RetireAll();
}

void GameObject::RunLastHooks(Component& component) {
    component.gameObject->Disable(component);
    // Clearing the flag makes OnDestroy run once, even if the component and its object were
    // destroyed in the same frame; one that never woke gets none.
    if (std::exchange(component._awake, false)) Guarded(component, "OnDestroy", [&] { component.OnDestroy(); });
}

void GameObject::RunLastHooks() {
    for (size_t i = 0; i < _components.size(); ++i) RunLastHooks(*_components[i]);
    for (size_t i = 0; i < transform->_children.size(); ++i) transform->_children[i]->RunLastHooks();
}

// A pinned component or descendant keeps the whole tree, as it is freed in one piece.
bool GameObject::IsAnyPinned() const {
    auto isPinned = [](auto& object) { return object->IsPinned(); };
    return IsPinned() || std::any_of(_components.begin(), _components.end(), isPinned) ||
           std::any_of(transform->_children.begin(), transform->_children.end(),
                       [](auto& child) { return child->IsAnyPinned(); });
}

bool GameObject::FreeIfUnpinned(Component& component) {
    if (component.IsPinned()) return false;
    std::erase_if(_components, [&](auto& own) { return own.get() == &component; });
    return true;
}

void GameObject::Collect(bool inactiveToo, std::vector<Component*>& components) const {
    if (!inactiveToo && !_active) return;
    for (auto& component : _components)
        if (component->IsAlive()) components.push_back(component.get());
    for (auto& child : transform->_children) child->Collect(inactiveToo, components);
}

std::vector<Component*> GameObject::ComponentsBelow(bool inactiveToo) const {
    std::vector<Component*> components;
    Collect(inactiveToo, components);
    return components;
}

std::vector<Component*> GameObject::AllComponents(bool inactiveToo) {
    std::vector<Component*> components;
    Scene::ForEachRoot([&](GameObject& root) { root.Collect(inactiveToo, components); });
    return components;
}

static Ref<GameObject> FindActive(GameObject& below, std::string_view name) {
    if (!below.IsActive()) return nullptr;
    if (below.name == name) return &below;
    for (int i = 0; i < below.transform->ChildCount(); ++i)
        if (auto found = FindActive(*below.transform->Child(i)->gameObject, name)) return found;
    return nullptr;
}

Ref<GameObject> GameObject::Find(std::string_view name) {
    Ref<GameObject> found;
    Scene::ForEachRoot([&](GameObject& root) {
        if (!found) found = FindActive(root, name);
    });
    return found;
}

void GameObject::KeepAcrossScenes() {
    if (!IsAlive()) return;
    // Made a root first: only roots carry a _scene and stand in its _roots.
    transform->SetParent(nullptr);
    if (_scene == &Scene::Kept()) return;
    auto self = transform->Detach();
    _scene = &Scene::Kept();
    _scene->_roots.push_back(std::move(self));
}
