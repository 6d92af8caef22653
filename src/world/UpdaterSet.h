#pragma once

#include <vector>

#include "engine/objects/Object.h"

// Operations that are called in every frame with its seconds. An object's operation is in the set at most once, and
// drops out when the object ends.
//
//   WorldMapManager::Instance()->Updater.Add(*this, &FlyingAnimalManager::AdvanceTime);
class UpdaterSet {
public:
    template <class Owner, class Class> void Add(Owner& owner, void (Class::*operation)(float)) {
        Add({&owner, static_cast<Operation>(operation)});
    }
    template <class Owner, class Class> void Remove(Owner& owner, void (Class::*operation)(float)) {
        Remove({&owner, static_cast<Operation>(operation)});
    }
    void Clear();
    int Count() const;

    // What is added meanwhile is first called the next time; what is removed is called no more.
    void Run(float seconds);

private:
    using Operation = void (Object::*)(float);
    struct Entry {
        Ref<Object> owner;  // null for an entry that was removed
        Operation operation;
        bool operator==(const Entry&) const = default;
    };

    void Add(const Entry& entry);
    void Remove(const Entry& entry);

    std::vector<Entry> _entries;
};
