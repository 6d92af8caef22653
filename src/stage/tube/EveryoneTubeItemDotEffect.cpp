/*
 * Plays a short sparkle and ignores further calls until SHOW_TIME has passed, so a new reward
 * can't restart the animation halfway.
 */
#include "stage/tube/EveryoneTubeItemDotEffect.h"

#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(EveryoneTubeItemDotEffect);

void EveryoneTubeItemDotEffect::Describe(Fields& field) { FIELDS(field, _animator); }

void EveryoneTubeItemDotEffect::Display() {
    if (_isDisplaying) return;
    _isDisplaying = true;
    _animator->Play("EveryoneTubeItemDotEffect_show");
    Invoke(SHOW_TIME, [this] { _isDisplaying = false; });
}
