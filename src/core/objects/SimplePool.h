#pragma once

#include <functional>
#include <span>
#include <utility>
#include <vector>

#include "engine/objects/GameObject.h"

// Keeps scene objects or components for reuse; the last one pushed comes out first. What goes in and out is made
// ready by the owner's actions; a destroyed object is skipped.
template <class T> class SimplePool {
public:
    using Create = std::function<Ref<T>(Ref<T> original)>;
    using Action = std::function<void(Ref<T>)>;

    explicit SimplePool(Ref<T> original = nullptr, Create create = {}, Action onPush = {}, Action onPop = {})
        : poolObject(original), _create(std::move(create)), _onPush(std::move(onPush)), _onPop(std::move(onPop)) {}

    Ref<T> poolObject;  // new ones are copies of it, unless a creation function makes them

    bool PreLoad(int count) { return PreLoad(poolObject, count); }
    bool PreLoad(Ref<T> original, int count) {  // false when not even one can be made
        if (count <= 0) return true;
        if (!poolObject) poolObject = original;
        Ref<T> first = NewObject(original);
        if (!first) return false;
        Push(first);
        for (int i = 1; i < count; ++i) Push(NewObject(original));
        return true;
    }

    Ref<T> Pop() {
        Ref<T> object;
        while (!object && !_free.empty()) {
            object = _free.back();
            _free.pop_back();
        }
        if (!object) object = NewObject(poolObject);
        if (_onPop) _onPop(object);
        return object;
    }
    std::vector<Ref<T>> Pop(int count) {
        std::vector<Ref<T>> objects;
        for (int i = 0; i < count; ++i) objects.push_back(Pop());
        return objects;
    }

    void Push(Ref<T> object) {
        if (!object) return;
        if (_onPush) _onPush(object);
        _free.push_back(object);
    }
    void Push(std::span<const Ref<T>> objects) {
        for (auto& object : objects) Push(object);
    }

    void Clear(bool destroys = true) {
        auto objects = std::exchange(_free, {});
        for (auto object = objects.rbegin(); destroys && object != objects.rend(); ++object) {
            if constexpr (std::same_as<T, GameObject>) GameObject::Destroy(*object);
            else GameObject::Destroy(Ref<Component>(*object));
        }
    }

    Ref<T> NewObject(Ref<T> original) const {
        if (_create) return _create(original);
        if (!original) return nullptr;
        if constexpr (std::same_as<T, GameObject>) return GameObject::Clone(*original);
        else return GameObject::Clone(*original->gameObject)->template GetComponent<T>();
    }

private:
    std::vector<Ref<T>> _free;
    Create _create;
    Action _onPush, _onPop;
};
