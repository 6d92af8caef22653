/*
 * Fills the scene with copies of all templates in a folder and swaps their sprites and materials
 * for those of another sheet. ChangePrefabSpritePath replaces the copies of the last call and then
 * runs ChangeSprite, which can also be run alone on the copies already there. Only these copies
 * are changed, not the templates.
 */
#include "tools/files/EditorChangePrefabAttr.h"

#include <stdexcept>

#include "engine/Log.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(EditorChangePrefabAttr);

void EditorChangePrefabAttr::Describe(Fields& field) { FIELDS(field, _prefabPath, _imagePath); }

void EditorChangePrefabAttr::ChangePrefabSpritePath() {
    Log::Info("Change sprite paths of all prefabs in directory");
    for (const auto& object : _gameObjects)
        if (object) GameObject::Destroy(object);
    _gameObjects.clear();
    for (const auto& prefab : Resources::LoadAll<Template>(_prefabPath))
        if (const auto object = prefab->Instantiate(transform)) _gameObjects.push_back(object);
    ChangeSprite();
}

void EditorChangePrefabAttr::ChangeSprite() {
    if (_gameObjects.empty()) return;
    Look look;
    for (const auto& sprite : Resources::LoadAll<Sprite>(_imagePath))
        if (!look.sprites.Add(sprite->name, sprite)) throw std::runtime_error("Two sprites are named " + sprite->name);
    look.plain = Resources::Load<Material>(_imagePath);
    look.additive = Resources::Load<Material>(_imagePath + "_addictive");

    for (const auto& object : _gameObjects) {
        if (!object) continue;
        bool isChanged = false;
        // The operator |= does not cut short, so Change runs for every renderer; with || it would
        // stop after the first success.
        for (const auto& renderer : object->GetComponentsInChildren<SpriteRenderer>(true))
            isChanged |= Change(*renderer, look);
        if (isChanged) Log::Info("prefab's changed : " + object->name);
    }
}

bool EditorChangePrefabAttr::Change(SpriteRenderer& renderer, const Look& look) {
    const std::string material = renderer.material ? renderer.material->name : "";
    // Read from the old material before it is replaced, since the name is what tells which of the
    // two new ones fits.
    const bool isAdditive = Text::Contains(material, "FX1_blocksheet1_addictive");
    if (renderer.sprite) {
        const Ref<Sprite>* sprite = look.sprites.Find(renderer.sprite->name);
        // Without a namesake in the new sheet the renderer keeps its old material too, so sprite
        // and material change together or not at all.
        if (!sprite) return false;
        renderer.sprite = *sprite;
        renderer.material = isAdditive ? look.additive : look.plain;
        return true;
    }
    if (!renderer.material) return false;
    if (isAdditive) renderer.material = look.additive;
    else if (Text::Contains(material, "FX1_blockobject2") || Text::Contains(material, "FX1_waterway1"))
        renderer.material = look.plain;
    return true;
}
