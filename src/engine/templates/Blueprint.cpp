/*
 * Flattens trees of objects into two lists of plans and a tape of field values, and builds new
 * trees from them. The constructor numbers the objects and components first and records their
 * fields afterwards; Build creates the whole structure in the same order and then plays the fields
 * back. That shared order is the only link between an original and its copy, so Add and Build have
 * to be changed together.
 */
#include "engine/templates/Blueprint.h"

#include "engine/Guard.h"

Blueprint::Blueprint(const std::vector<const GameObject*>& originals) {
    std::vector<Component*> components;
    FieldTape::Numbers numbers;
    for (const GameObject* original : originals) Add(*original, -1, components, numbers);
    // Recording waits until all originals are numbered, since a field may refer to an object that
    // comes later in the walk.
    FieldTape::Recorder recorder(_values, numbers);
    for (Component* component : components) component->Describe(recorder);
}

void Blueprint::Add(const GameObject& original, int parent, std::vector<Component*>& components,
                    FieldTape::Numbers& numbers) {
    const int own = int(_objects.size());
    // The number is the place that the copy will have in the list "copies" of Build: object,
    // transform, then components. With two components an object takes 0 to 3, and its first child
    // starts at 4.
    numbers.emplace(&original, int(numbers.size()));
    numbers.emplace(original.transform, int(numbers.size()));
    components.push_back(original.transform);
    int count = 0;
    original.ForEachComponent([&](Component& component) {
        numbers.emplace(&component, int(numbers.size()));
        components.push_back(&component);
        _components.push_back({component._makeAnother, component._enabled});
        ++count;
    });
    _objects.push_back({original.name, original.tag, parent, original._activeSelf, count});
    for (int i = 0; i < original.transform->ChildCount(); ++i)
        Add(*original.transform->Child(i)->gameObject, own, components, numbers);
}

void Blueprint::Build(const std::vector<GameObject*>& outermost) const {
    std::vector<GameObject*> objects;
    std::vector<Object*> copies;  // by number
    std::vector<Component*> components;
    objects.reserve(_objects.size());
    copies.reserve(_objects.size() * 2 + _components.size());
    components.reserve(_objects.size() + _components.size());

    auto nextOutermost = outermost.begin();
    auto nextComponent = _components.begin();
    for (const ObjectPlan& plan : _objects) {
        // Outermost objects are handed in by the caller, so their names aren't touched here. A
        // parent is found by its number, as it was planned before its children.
        GameObject* object = plan.parent < 0
                                 ? *nextOutermost++
                                 : GameObject::Create(plan.name, objects[size_t(plan.parent)]->transform).Get();
        object->tag = plan.tag;
        object->_activeSelf = plan.isOn;
        objects.push_back(object);
        copies.push_back(object);
        copies.push_back(object->transform);
        components.push_back(object->transform);
        for (int i = 0; i < plan.componentCount; ++i, ++nextComponent) {
            Component* component = object->Attach(nextComponent->make);
            component->_enabled = nextComponent->isOn;
            copies.push_back(component);
            components.push_back(component);
        }
    }
    // Played back when all copies exist, so that references can point forwards as well as back.
    FieldTape::Player player(_values, copies);
    for (Component* component : components) component->Describe(player);
}

void Blueprint::Fill(GameObject& object) const { Build({&object}); }

std::vector<Ref<GameObject>> Blueprint::MakeAll(Transform* parent) const {
    std::vector<GameObject*> made;
    for (const ObjectPlan& plan : _objects) {
        if (plan.parent >= 0) continue;
        auto object = std::make_unique<GameObject>(plan.name);
        object->_assembling = true;
        made.push_back(object.get());
        GameObject::Place(std::move(object), parent);
    }
    const std::vector<Ref<GameObject>> copies(made.begin(), made.end());
    Guarded("making a copy", [&] { Build(made); });
    // Woken after the last field is filled in, so that no copy wakes beside a half-made one. Each
    // is checked, as waking one may destroy another.
    for (auto& copy : copies)
        if (copy) copy->WakeAll();
    return copies;
}
