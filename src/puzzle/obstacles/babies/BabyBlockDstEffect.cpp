#include "puzzle/obstacles/babies/BabyBlockDstEffect.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/AnimationObject.h"

static const bool knowsBabyBlockDstEffect = ComponentClasses::Add<BabyBlockDstEffect>("BabyBlockDstEffect");

void BabyBlockDstEffect::Describe(Fields& field) { field("animationObject", _animationObject); }

void BabyBlockDstEffect::Draw() { _animationObject->Play("FX1_sign1"); }
