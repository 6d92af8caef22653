/*
 * Builds materials from text files or for code that asks for one. The loader splits a file into
 * words and gives each to ReadField, and the first word that can't be used discards the whole
 * material. Create and Gray leave their materials with Resources.
 */
#include "engine/drawing/Material.h"

#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/values/EnumNames.h"
#include "engine/values/FieldsText.h"
#include "engine/values/Outline.h"

constexpr EnumNames NamesOf(Material::EBlend) { return MembersOf<Material::EBlend>(); }

namespace {

bool ReadField(Material& material, const std::string& name, const std::string& value) {
    // The word alone is enough; a value after it isn't looked at.
    if (name == "gray") return material.isGray = true;
    if (name == "lightOn") return FieldsText::ReadFloats(value, &material.lightOn, 1);
    if (name == "sprite") return bool(material.sprite = Resources::Load<Sprite>(value));
    if (name == "texture") return bool(material.texture = Resources::Load<Texture>(value));
    if (float parts[4] = {1, 1, 1, 1}; name == "color" && FieldsText::ReadFloats(value, parts, 4)) {
        material.color = {parts[0], parts[1], parts[2], parts[3]};
        return true;
    }
    // What is no field may be the name of a blend, so "additive" needs no sign or value.
    const auto blend = FindEnumLoosely<Material::EBlend>(name);
    if (blend) material.blend = *blend;
    return blend.has_value();
}

Owned<Asset> ReadMaterial(std::string_view path, std::string text) {
    auto material = MakeOwned<Material>();
    for (const Outline& line : Outline::Read(text).below)
        for (const std::string& word : line.words) {
            const size_t sign = word.find('=');
            // "lightOn=0" splits into "lightOn" and "0". Without a sign the first substr takes the
            // whole word, and the value is empty.
            if (ReadField(*material, word.substr(0, sign), sign == word.npos ? "" : word.substr(sign + 1))) continue;
            Log::Error("the material " + std::string(path) + " can't use \"" + word + "\"");
            return nullptr;
        }
    return material;
}

[[maybe_unused]] const bool loadsMaterials = Resources::AddLoader<Material>("material", {".material"}, ReadMaterial);

}  // namespace

Ref<Material> Material::Create(EBlend blend) {
    auto material = MakeOwned<Material>();
    material->blend = blend;
    return Resources::Keep(std::move(material));
}

Ref<Material> Material::Gray() {
    static Ref<Material> shared;
    // Made at the first call, and again if the shared one is gone.
    if (!shared) shared = Create(EBlend::NORMAL);
    shared->isGray = true;
    return shared;
}
