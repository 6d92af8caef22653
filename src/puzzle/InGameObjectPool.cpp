/*
 * Registers the component and lists its container fields, so that a template can fill them in.
 */
#include "puzzle/InGameObjectPool.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(InGameObjectPool);

void InGameObjectPool::Describe(Fields& field) {
    FIELDS(field, _blockContainer, _boardTiles, _hiddenObjContainer, _obstacles, _foreObjects, _floatingObjects,
           _fairyContainer, _effects, _bunnies);
}
