#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"

// Takes the last one out of a pool. Null when it is empty, or all that it held was destroyed with its stage.
template <class T> Ref<T> TakeLiving(std::vector<Ref<T>>& pool) {
    std::erase(pool, nullptr);
    if (pool.empty()) return nullptr;
    const Ref<T> last = pool.back();
    pool.pop_back();
    return last;
}

// Copies of one template that wait, switched off, for their next use. T is a component of the root that has Clear.
template <class T> class StagePool {
public:
    explicit StagePool(std::string_view templatePath) : _path(templatePath) {}

    void Init(Transform& container) { _container = &container; }

    // Makes as many as are lacking.
    void Preload(size_t count) {
        std::erase(_pool, nullptr);
        while (_pool.size() < count) {
            const Ref<T> object = Make();
            if (!object) return;
            object->gameObject->SetActive(false);
            _pool.push_back(object);
        }
    }

    // Switched on, and still in the container. Null when the template is missing.
    Ref<T> GetObject() {
        Ref<T> object = TakeLiving(_pool);
        if (!object) object = Make();
        if (!object) return nullptr;
        object->gameObject->SetActive(true);
        _inUse.push_back(object);
        return object;
    }
    size_t CountInUse() const { return _inUse.size(); }

    // Destroys it when the end of the stage keeps nothing.
    void Push(Ref<T> object) {
        if (object && InGameManagerHandler::it().DestroyRequired()) GameObject::Destroy(object->gameObject);
        else Keep(object);
    }
    void Keep(Ref<T> object) {  // in any case
        std::erase(_inUse, object);
        if (!object) return;
        object->Clear();
        object->gameObject->SetActive(false);
        object->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
        _pool.push_back(object);
    }

    // The end of a stage: takes back what is in use, or destroys everything.
    void Clear() {
        for (const Ref<T>& object : std::exchange(_inUse, {})) Push(object);
        if (InGameManagerHandler::it().DestroyRequired()) ReleasePool();
    }
    void ReleasePool() {
        for (const Ref<T>& object : std::exchange(_pool, {}))
            if (object) GameObject::Destroy(object->gameObject);
    }

private:
    Ref<T> Make() const {
        const Ref<Template> plan = Template::Load(_path);
        return plan ? plan->Instantiate<T>(_container.Get()) : nullptr;
    }

    std::string_view _path;
    Ref<Transform> _container;
    std::vector<Ref<T>> _pool, _inUse;
};
