/*
 * Plays one of two skeleton animations for a cell, each from a cleared skeleton and at a scale of
 * its own.
 */
#include "puzzle/obstacles/bubblewrap/BubbleWrapEffect.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(BubbleWrapEffect);

void BubbleWrapEffect::Describe(Fields& field) { FIELDS(field, _skeleton); }

void BubbleWrapEffect::DisplayTension() { Play("tension", 0.98f); }

void BubbleWrapEffect::DisplayGetAttacked() { Play("explode", 1); }

// The scale is set at each call, or the 0.98 of a tension would last into the burst.
void BubbleWrapEffect::Play(const char* animation, float scale) {
    _skeleton->Clear();
    _skeleton->Play(animation);
    transform->SetLocalScale(scale);
}

void BubbleWrapEffect::Clear() { _skeleton->Reinitialize(); }
