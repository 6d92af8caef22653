#pragma once

#include <algorithm>
#include <vector>

#include "engine/Guard.h"
#include "engine/objects/Object.h"

// Operations of objects that are called together. An object's operation is in the set at most once, and drops out when
// the object ends.
//
//   WorldMapManager::Instance()->Updater.Add(*this, &FlyingAnimalManager::AdvanceTime);
template <class... Arguments> class ListenerSet {
public:
    template <class Owner, class Class> void Add(Owner& owner, void (Class::*operation)(Arguments...)) {
        const Entry entry{&owner, static_cast<Operation>(operation)};
        if (std::find(_entries.begin(), _entries.end(), entry) == _entries.end()) _entries.push_back(entry);
    }
    template <class Owner, class Class> void Remove(Owner& owner, void (Class::*operation)(Arguments...)) {
        const Entry entry{&owner, static_cast<Operation>(operation)};
        for (Entry& each : _entries)
            if (each == entry) each.owner = nullptr;
    }
    void Clear() {
        for (Entry& each : _entries) each.owner = nullptr;
    }
    int Count() const { return int(_entries.size() - std::count_if(_entries.begin(), _entries.end(), IsGone)); }

    // What is added meanwhile is first called the next time; what is removed is called no more.
    void Run(Arguments... arguments) {
        std::erase_if(_entries, IsGone);
        for (std::size_t i = 0, count = _entries.size(); i < count && i < _entries.size(); ++i) {
            const Entry entry = _entries[i];  // a copy, since the call may add entries
            if (Object* owner = entry.owner.Get())
                Guarded(owner, "a listener of the map", [&] { (owner->*entry.operation)(arguments...); });
        }
    }

private:
    using Operation = void (Object::*)(Arguments...);
    struct Entry {
        Ref<Object> owner;  // null for an entry that was removed
        Operation operation;
        bool operator==(const Entry&) const = default;
    };

    static bool IsGone(const Entry& entry) { return !entry.owner; }

    std::vector<Entry> _entries;
};

using UpdaterSet = ListenerSet<float>;  // called in every frame with its seconds
