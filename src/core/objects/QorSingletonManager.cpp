/*
 * Keeps one list of types with their instances, which lookup and removal share. A lookup drops an
 * entry whose component has died and, when it is given a maker, builds and records a new instance.
 */
#include "core/objects/QorSingletonManager.h"

#include <algorithm>

#include "engine/Single.h"
#include "engine/values/TypeName.h"

namespace {

template <class Instance> auto& SingleInstances() {
    return Single<std::vector<std::pair<std::type_index, Instance>>>();
}

}  // namespace

Ref<GameObject> QorSingletonManager::MakeObject(const std::type_info& type) {
    auto object = GameObject::Create("[SINGLETON]" + ShortTypeName(type));
    object->KeepAcrossScenes();
    return object;
}

void* QorSingletonManager::Find(std::type_index type, Instance (*make)()) {
    auto& all = SingleInstances<Instance>();
    for (size_t i = 0; i < all.size(); ++i) {
        if (all[i].first != type) continue;
        if (all[i].second.plain || all[i].second.component) return all[i].second.address;
        all.erase(all.begin() + long(i));  // its object was destroyed from elsewhere
        break;
    }
    if (!make) return nullptr;
    Instance made = make();
    // Making one may look up and add other types, so no position from the search above is used
    // after it.
    all.emplace_back(type, made);
    return made.address;
}

void QorSingletonManager::Remove(std::type_index type) {
    auto& all = SingleInstances<Instance>();
    auto found = std::find_if(all.begin(), all.end(), [&](auto& entry) { return entry.first == type; });
    if (found == all.end()) return;
    // Moved out first, so a plain instance ends only at the return, when the list no longer names
    // it.
    Instance removed = std::move(found->second);
    all.erase(found);
    if (removed.component) GameObject::Destroy(Ref<GameObject>(removed.component->gameObject));
}

void QorSingletonManager::RemoveAll() {
    auto& all = SingleInstances<Instance>();
    // The types are copied because Remove erases from the list, which would break a loop over it.
    std::vector<std::type_index> types;
    for (auto& [type, instance] : all) types.push_back(type);
    for (auto type : types) Remove(type);
    all.clear();
}
