#include "assets/AssetBundlePrefabData.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(AssetBundlePrefabData);

void AssetBundlePrefabData::Describe(Fields& field) { FIELDS(field, _edge); }

void AssetBundlePrefabData::Scale(float factor) {
    _edge = {_edge.x * factor, _edge.y * factor, _edge.width * factor, _edge.height * factor};
}
