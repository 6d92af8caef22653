/*
 * Makes materials and leaves them with Resources, and shares one material for each of two blends,
 * made at the first request and again whenever its static reference tests as empty.
 */
#include "engine/Material.h"

#include "engine/Resources.h"

namespace {

Ref<Material> SharedMaterial(Ref<Material>& shared, Material::EBlend blend) {
    if (!shared) shared = Material::Create(blend);
    return shared;
}

}

Ref<Material> Material::Create(EBlend blend) {
    auto material = MakeOwned<Material>();
    material->blend = blend;
    return Resources::Keep(std::move(material));
}

Ref<Material> Material::Default() {
    static Ref<Material> shared;
    return SharedMaterial(shared, EBlend::NORMAL);
}

Ref<Material> Material::Additive() {
    static Ref<Material> shared;
    return SharedMaterial(shared, EBlend::ADDITIVE);
}
