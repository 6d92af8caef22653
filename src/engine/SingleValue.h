#pragma once

#include <utility>

#include "engine/Single.h"

// A flag or number that a class keeps for the whole program. The return to the title leaves it alone, and
// Engine::Reset gives it its first value again. Only for the main thread.
//
//   static inline SingleValue<bool> isFirstFlow{true};
template <class T> class SingleValue {
public:
    constexpr explicit SingleValue(T first = T()) : _first(first), _value(first) {}
    SingleValue(const SingleValue&) = delete;

    operator T() const { return _value; }

    T operator=(T value) {
        if (!std::exchange(_isSet, true)) Singles::Add(this, &Restore);
        return _value = value;
    }

private:
    static void Restore(void* address) {
        auto& single = *static_cast<SingleValue*>(address);
        single._value = single._first;
        single._isSet = false;
    }

    const T _first;
    T _value;
    bool _isSet = false;
};
