/*
 * Binds the sign's animation object to its field and starts its one animation each time the sign
 * is drawn.
 */
#include "puzzle/obstacles/babies/BabyBlockDstEffect.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/AnimationObject.h"

COMPONENT(BabyBlockDstEffect);

void BabyBlockDstEffect::Describe(Fields& field) { FIELDS(field, _animationObject); }

void BabyBlockDstEffect::Draw() { _animationObject->Play("FX1_sign1"); }
