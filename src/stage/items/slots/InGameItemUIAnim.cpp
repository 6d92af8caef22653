/*
 * Picks the looping or single animation that fits a slot's state.
 */
#include "stage/items/slots/InGameItemUIAnim.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(InGameItemUIAnim);

void InGameItemUIAnim::Describe(Fields& field) { FIELDS(field, _skeleton); }

void InGameItemUIAnim::Init(bool isLocked, bool isSelected) {
    // The lock outranks the choice: a slot that is both shows the locked loop.
    _skeleton->Play(isLocked ? ANIMATION_LOCKED : isSelected ? ANIMATION_IDLE_2 : ANIMATION_IDLE_1, true);
}

void InGameItemUIAnim::DisplaySelectAnimation() {
    // The leap plays once, and its end starts the loop of a chosen booster.
    _skeleton->Play(ANIMATION_SELECTED, false, [this](const std::string&) { _skeleton->Play(ANIMATION_IDLE_2, true); });
}

void InGameItemUIAnim::DisplayUnselectAnimation() { _skeleton->Play(ANIMATION_IDLE_1, true); }
