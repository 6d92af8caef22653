/*
 * Starts an animator state by name and then asks once a frame, in a routine, whether it still
 * runs.
 */
#include "tools/files/WaitAnimationTester.h"

#include "engine/Log.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(WaitAnimationTester);

void WaitAnimationTester::Describe(Fields& field) { FIELDS(field, aniId); }

void WaitAnimationTester::Start() {
    _animator = GetComponent<Animator>();
    StartRoutine(Co_Play());
}

Routine WaitAnimationTester::Co_Play() {
    _animator->Play(aniId);
    do co_await NextFrame();
    while (AnimatorIsPlaying(aniId));
    Log::Info("Animation End");
}

bool WaitAnimationTester::AnimatorIsPlaying(std::string_view stateName) const {
    Log::Info(Text::From(_animator->NormalizedTime()));
    Log::Info(stateName);
    // Another state taking over ends the wait too, even if the time of that one is still below 1.
    return _animator->NormalizedTime() < 1 && _animator->StateName() == stateName;
}
