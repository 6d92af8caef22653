#pragma once

#include <vector>

#include "core/objects/SimplePool.h"
#include "engine/templates/Template.h"

// The animals of one kind: those that are out on the map, and those that wait switched off.
template <class Animal> class AnimalContainer {
public:
    AnimalContainer(Ref<Template> plan, Ref<Transform> parent)
        : _pool(nullptr, [=](Ref<GameObject>) { return plan ? plan->Instantiate(parent.Get()) : nullptr; }) {}

    const std::vector<Ref<Animal>>& Active() const { return _activeObjectList; }
    int ActiveCount() const { return int(_activeObjectList.size()); }

    // Null when the template is gone, or is not one of an animal.
    Ref<Animal> CreateObject() {
        const Ref<GameObject> object = _pool.Pop();
        const Ref<Animal> animal = object ? object->GetComponent<Animal>() : nullptr;
        if (!animal) {
            if (object) GameObject::Destroy(object);
            return nullptr;
        }
        object->SetActive(true);
        _activeObjectList.push_back(animal);
        return animal;
    }

    void Release(Animal& animal) {
        animal.gameObject->SetActive(false);
        _pool.Push(animal.gameObject);
        std::erase(_activeObjectList, Ref<Animal>(&animal));
    }

    // Those that are out go with the map.
    void Clear() {
        _pool.Clear();
        _activeObjectList.clear();
    }

private:
    SimplePool<GameObject> _pool;
    std::vector<Ref<Animal>> _activeObjectList;
};
