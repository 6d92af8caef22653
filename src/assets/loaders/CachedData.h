#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "engine/files/Bundle.h"

// A bundle that QorAssetLoader has opened, and who holds which of its assets how often. What is destroyed, holder or
// asset, counts no more.
class CachedData {
public:
    explicit CachedData(Owned<Bundle> bundle) : assetBundle(std::move(bundle)) {}

    void Retain(Ref<Object> holder, Ref<Object> object, const std::type_info& type, const std::string& name);
    void Release(Ref<Object> holder, Ref<Object> object);  // one count
    void ReleaseAll(Ref<Object> holder);

    Ref<Object> GetObject(Ref<Object> holder, const std::type_info& type, const std::string& name) const;
    int TotalRefCount() const;

    Owned<Bundle> assetBundle;

private:
    struct RefObject {
        Ref<Object> holder, object;
        const std::type_info* type;
        std::string name;
        int count = 1;
    };
    std::vector<RefObject> _refObjects;
};
