#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

// Base of everything that others point to without owning it: scene objects, components, assets, and
// managers that hold routines. Once it is retired, every Ref to it reads as none; its memory stays until the
// code that runs inside it has come to its end.
class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    bool IsAlive() const { return _generations[_slot] == _generation; }

    // References read as none from now on.
    void Retire();

    // A routine keeps the memory of the object whose code it runs.
    void Pin() const { ++_pins; }
    void Unpin() const { --_pins; }
    bool IsPinned() const { return _pins > 0; }

private:
    template <class T> friend class Ref;

    static inline uint32_t* _generations = nullptr;  // by slot; a slot's number changes when its object retires

    uint32_t _slot;
    uint32_t _generation;
    mutable int _pins = 0;
};

// Raised by the use of a reference whose object is gone.
class DeadReference : public std::runtime_error {
public:
    DeadReference() : std::runtime_error("the object of this reference is gone") {}
};

// Points to an object that somebody else owns. Reads as none as soon as the object is destroyed.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object) {
        if (object) Remember(object);
    }
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : _object(other._object), _slot(other._slot), _generation(other._generation) {}

    T* Get() const { return _object && Object::_generations[_slot] == _generation ? _object : nullptr; }
    Object* GetObject() const { return Base(Get()); }  // the same for an interface that the object implements
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = Get()) return *object;
        throw DeadReference();
    }
    explicit operator bool() const { return Get() != nullptr; }
    bool WasDestroyed() const { return _object && !Get(); }  // it pointed to something that is gone now

    // Two references to destroyed objects are both none, and so equal.
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    template <class U> friend class Ref;

    static Object* Base(T* object) {
        if constexpr (std::convertible_to<T*, Object*>) return object;
        else return dynamic_cast<Object*>(object);
    }

    void Remember(T* object) {
        const Object* base = Base(object);
        if (!base || !base->IsAlive()) {
            _object = nullptr;
            return;
        }
        _slot = base->_slot;
        _generation = base->_generation;
    }

    T* _object = nullptr;
    uint32_t _slot = 0;
    uint32_t _generation = 0;
};

template <class T> Ref(T*) -> Ref<T>;

template <class T, class U> Ref<T> Cast(const Ref<U>& object) { return Ref<T>(dynamic_cast<T*>(object.Get())); }

// Makes a callback that may come late: once the owner is gone, it does nothing.
//
//   server.userAttr(WhileThere(*this, [this](bool isSuccess) { Refresh(isSuccess); }), false);
template <class Callback> auto WhileThere(Object& owner, Callback callback) {
    return [owner = Ref(&owner), callback = std::move(callback)](auto&&... arguments) -> void {
        if (owner) callback(std::forward<decltype(arguments)>(arguments)...);
    };
}

// Owns an object that is not part of a scene. Letting go of it retires it at once and frees it at the end of
// the frame, so that it may be dropped by its own code.
struct ReleaseLater {
    void operator()(Object* object) const;
};

template <class T> using Owned = std::unique_ptr<T, ReleaseLater>;

template <class T, class... Arguments> Owned<T> MakeOwned(Arguments&&... arguments) {
    return Owned<T>(std::make_unique<T>(std::forward<Arguments>(arguments)...).release());
}

template <class T> struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& object) const { return std::hash<T*>()(object.Get()); }
};
