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
        const Ref<Template> plan = Template::Load(_path);
        while (plan && _pool.size() < count) {
            _pool.push_back(plan->Instantiate<T>(_container.Get()));
            _pool.back()->gameObject->SetActive(false);
        }
    }

    // Switched on, and still in the container. Null when the template is missing.
    Ref<T> GetObject() {
        const Ref<T> object = TakeLiving(_pool);
        if (!object) {
            const Ref<Template> plan = Template::Load(_path);
            return plan ? plan->Instantiate<T>(_container.Get()) : nullptr;
        }
        object->gameObject->SetActive(true);
        return object;
    }

    // Destroys it when the end of the stage keeps nothing.
    void Push(Ref<T> object) {
        if (!object) return;
        if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(object->gameObject);
        object->Clear();
        object->gameObject->SetActive(false);
        object->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
        _pool.push_back(object);
    }

    void ReleasePool() {
        for (const Ref<T>& object : std::exchange(_pool, {}))
            if (object) GameObject::Destroy(object->gameObject);
    }

private:
    std::string_view _path;
    Ref<Transform> _container;
    std::vector<Ref<T>> _pool;
};
