#include "world/UpdaterSet.h"

#include <algorithm>

#include "engine/Guard.h"

void UpdaterSet::Add(const Entry& entry) {
    if (std::find(_entries.begin(), _entries.end(), entry) == _entries.end()) _entries.push_back(entry);
}

void UpdaterSet::Remove(const Entry& entry) {
    for (Entry& each : _entries)
        if (each == entry) each.owner = nullptr;
}

void UpdaterSet::Clear() {
    for (Entry& each : _entries) each.owner = nullptr;
}

int UpdaterSet::Count() const {
    return int(std::count_if(_entries.begin(), _entries.end(), [](const Entry& each) { return bool(each.owner); }));
}

void UpdaterSet::Run(float seconds) {
    std::erase_if(_entries, [](const Entry& each) { return !each.owner; });
    const std::size_t count = _entries.size();
    for (std::size_t i = 0; i < count; ++i) {
        const Entry entry = _entries[i];  // a copy, since the call may add entries
        if (Object* owner = entry.owner.Get())
            Guarded(owner, "the map's updater", [&] { (owner->*entry.operation)(seconds); });
    }
}
