#include "puzzle/InGameObjectPool.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

static const bool knowsInGameObjectPool = ComponentClasses::Add<InGameObjectPool>("InGameObjectPool");

void InGameObjectPool::Describe(Fields& field) {
    field("blockContainer", _blockContainer);
    field("boardTiles", _boardTiles);
    field("hiddenObjContainer", _hiddenObjContainer);
    field("obstacles", _obstacles);
    field("foreObjects", _foreObjects);
    field("floatingObjects", _floatingObjects);
    field("fairyContainer", _fairyContainer);
    field("effects", _effects);
    field("bunnies", _bunnies);
}
