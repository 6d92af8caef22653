#pragma once

#include <string>
#include <string_view>

#include "engine/files/Resources.h"
#include "engine/values/OrderedMap.h"

// The last few assets that were loaded by path; the oldest goes first. A missing one is not looked for again.
template <class T> class ResourcesQueue {
public:
    explicit ResourcesQueue(int most) : _most(most) {}

    Ref<T> LoadOrGet(std::string_view path) {
        if (auto* known = _loaded.Find(path)) return *known;
        Ref<T> asset = Resources::Load<T>(path);
        _loaded.Set(path, asset);
        if (_loaded.Count() > _most) _loaded.Remove(std::string(_loaded.First().key));
        return asset;
    }
    void Clear() { _loaded.Clear(); }

private:
    int _most;
    OrderedMap<std::string, Ref<T>> _loaded;
};
