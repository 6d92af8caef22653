/*
 * Keeps a record with a count for each use of an asset by a holder. Retain adds a record or raises
 * its count, and Release lowers the count but leaves the record. TotalRefCount sums the counts for
 * the loader, which closes the bundle at 0.
 */
#include "assets/loaders/CachedData.h"

void CachedData::Retain(Ref<Object> holder, Ref<Object> object, const std::type_info& type, const std::string& name) {
    // A record with a null object, as a failed load leaves it, also goes here; until then
    // GetObject and TotalRefCount skip it.
    std::erase_if(_refObjects, [](const RefObject& held) { return !held.holder || !held.object; });
    for (RefObject& held : _refObjects)
        if (held.holder == holder && held.object == object && *held.type == type) {
            ++held.count;
            return;
        }
    _refObjects.push_back({holder, object, &type, name});
}

void CachedData::Release(Ref<Object> holder, Ref<Object> object) {
    for (RefObject& held : _refObjects)
        if (held.holder == holder && held.object == object) {
            // At 0 the record stays, so GetObject still finds the asset for this holder.
            if (held.count > 0) --held.count;
            return;
        }
}

void CachedData::ReleaseAll(Ref<Object> holder) {
    std::erase_if(_refObjects, [&](const RefObject& held) { return held.holder == holder; });
}

Ref<Object> CachedData::GetObject(Ref<Object> holder, const std::type_info& type, const std::string& name) const {
    for (const RefObject& held : _refObjects)
        if (held.holder == holder && held.object && *held.type == type && held.name == name) return held.object;
    return nullptr;
}

int CachedData::TotalRefCount() const {
    int total = 0;
    for (const RefObject& held : _refObjects)
        if (held.holder && held.object) total += held.count;
    return total;
}
