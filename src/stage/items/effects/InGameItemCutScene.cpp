/*
 * Plays one animation and destroys its own object when that ends, so each scene needs a new
 * instance.
 */
#include "stage/items/effects/InGameItemCutScene.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(InGameItemCutScene);

void InGameItemCutScene::Describe(Fields& field) { FIELDS(field, _skeleton); }

void InGameItemCutScene::Play(std::string_view label) {
    _skeleton->Play(label, false, [this](const std::string&) { GameObject::Destroy(gameObject); });
}
