#pragma once

#include <memory>

// The single instances that last as long as the program: made on first use, and ended by Engine::Reset, the youngest
// first. Only for the main thread.
//
//   static GravityManager& it() { return Single<GravityManager>(); }
//
// Those that end when the game returns to its title come from QorSingletonManager, which is itself one of these.
class Singles {
public:
    static void Add(void* instance, void (*end)(void*));
    static void Reset();
};

template <class T> T& Single() {
    static constinit T* instance = nullptr;
    if (instance) [[likely]]
        return *instance;

    instance = std::make_unique<T>().release();
    Singles::Add(instance, [](void* ending) {
        instance = nullptr;
        std::default_delete<T>()(static_cast<T*>(ending));
    });
    return *instance;
}
