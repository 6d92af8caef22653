#include "engine/drawing/Material.h"

#include "engine/files/Resources.h"
#include "engine/values/EnumNames.h"

namespace {

constexpr EnumName BLEND_NAMES[] = {{"NORMAL", Material::EBlend::NORMAL},
                                    {"ADDITIVE", Material::EBlend::ADDITIVE},
                                    {"MULTIPLY", Material::EBlend::MULTIPLY},
                                    {"CUT_OUT", Material::EBlend::CUT_OUT}};

// The file of a material says how it blends.
Owned<Asset> ReadMaterial(std::string_view /*path*/, std::string text) {
    const EnumName* blend = EnumNames(BLEND_NAMES).FindLoosely(text);
    if (!blend) return nullptr;
    auto material = MakeOwned<Material>();
    material->blend = Material::EBlend(blend->value);
    return material;
}

[[maybe_unused]] const bool loadsMaterials = Resources::AddLoader<Material>("material", {".material"}, ReadMaterial);

Ref<Material> SharedMaterial(Ref<Material>& shared, Material::EBlend blend) {
    if (!shared) shared = Material::Create(blend);
    return shared;
}

}  // namespace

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
