#include "puzzle/obstacles/water/tiles/WaterwayAnimationObject.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

static const bool knowsWaterwayAnimationObject =
    ComponentClasses::Add<WaterwayAnimationObject>("WaterwayAnimationObject");

void WaterwayAnimationObject::Describe(Fields& field) { field("renderer", _renderer); }
