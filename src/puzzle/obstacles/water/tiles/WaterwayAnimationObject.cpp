/*
 * Registers the animated water as a component and describes its renderer; playing comes from
 * AnimationObject.
 */
#include "puzzle/obstacles/water/tiles/WaterwayAnimationObject.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(WaterwayAnimationObject);

void WaterwayAnimationObject::Describe(Fields& field) { FIELDS(field, _renderer); }
