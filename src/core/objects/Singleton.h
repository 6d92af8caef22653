#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "engine/Log.h"
#include "engine/values/TypeName.h"

// A component of which the game has one: that of a loaded scene, else one made on first use, which survives
// scene changes. Fetch Instance each time; it can be remade.
template <class T> class Singleton : public QORBehaviour {
public:
    static T& Instance() {
        if (!_instance) _instance = FindOrMake();
        return *_instance;
    }
    static bool HasInstance() { return bool(_instance); }

private:
    static Ref<T> FindOrMake() {
        auto found = GameObject::FindComponents<T>();
        if (found.size() > 1) Log::Error("[Singleton] Should never be more than 1 singleton!");
        if (!found.empty()) return found.front();
        auto object = GameObject::Create("(singleton) " + TypeName(typeid(T)));
        object->KeepAcrossScenes();
        return object->template AddComponent<T>();
    }

    static inline Ref<T> _instance;
};
