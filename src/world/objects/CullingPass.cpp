/*
 * Gathers the marks of a pass and applies them in End, which then keeps the seen slices for the
 * next Begin.
 */
#include "world/objects/CullingPass.h"

void CullingPass::Mark(Ref<WorldObject> object, bool isShown) {
    if (!object) return;
    // Hiding needs no erasure, since End hides last.
    if (isShown) std::erase(_hidden, object);
    (isShown ? _shown : _hidden).push_back(object);
}

void CullingPass::End(WorldObject::EBuildingCreationType type) {
    for (const Ref<WorldObject>& object : _shown) {
        if (!object) continue;
        object->SetActive(true);
        object->UpdateBuildingObject(type);
    }
    for (const Ref<WorldObject>& object : _hidden)
        if (object) object->SetActive(false);
    _shown.clear();
    _hidden.clear();
    _prevOverapedRectList = _curOverapedRectList;
}
