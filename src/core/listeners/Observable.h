#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/Guard.h"
#include "engine/objects/Object.h"

// Who is told of something, in the order in which they were added. A listener drops out when its owner ends.
template <class Argument> class Listeners {
public:
    using Listener = std::function<void(Argument)>;

    void Add(Object& owner, Listener listener) { _entries.push_back({&owner, std::move(listener)}); }
    void Remove(const Object& owner) {
        for (Entry& entry : _entries)
            if (entry.owner == &owner) entry.owner = nullptr;
    }

    // Whoever comes meanwhile hears the next call; whoever goes hears no more.
    void Call(Argument argument) {
        ++_depth;
        for (size_t i = 0, count = _entries.size(); i < count && i < _entries.size(); ++i)
            if (const Entry entry = _entries[i]; entry.owner) Guarded("a listener", [&] { entry.listener(argument); });
        if (--_depth == 0) std::erase_if(_entries, [](const Entry& entry) { return !entry.owner; });
    }
    void Clear() { _entries.clear(); }

private:
    struct Entry {
        Ref<Object> owner;
        Listener listener;
    };
    std::vector<Entry> _entries;
    int _depth = 0;
};

// A value that a display follows. Its owner hands it out as const: others may listen, but not set it.
//
//   hearts.heartCountObserable().Subscribe(*this, [this](int count) { TXT_count->SetText(Text::From(count)); });
template <class T> class Observable {
public:
    const T& Value() const { return _value; }

    // The listener hears the present value at once, and then each change.
    void Subscribe(Object& owner, std::function<void(T)> listener) const {
        _listeners.Add(owner, listener);
        listener(_value);
    }
    void Unsubscribe(const Object& owner) const { _listeners.Remove(owner); }

    void Set(T value) {
        if (std::exchange(_value, value) != value) _listeners.Call(value);
    }
    void Reset() {  // to the first value, and without listeners
        _listeners.Clear();
        _value = T();
    }

private:
    T _value = T();
    mutable Listeners<T> _listeners;
};
