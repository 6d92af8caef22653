/*
 * Moves a sign in, lets it idle and moves it out again. Show notes the time, and Co_Hide uses it
 * to keep the sign up long enough to be read.
 */
#include "stage/tube/EveryoneTubeHiddenLevelEffect.h"

#include "engine/Time.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(EveryoneTubeHiddenLevelEffect);

static constexpr float SIGN_MOVE_TIME = 0.34f;  // seconds

void EveryoneTubeHiddenLevelEffect::Describe(Fields& field) { FIELDS(field, _animator, _text); }

void EveryoneTubeHiddenLevelEffect::Show() {
    static constexpr Vector2 MIDDLE_OF_BOARD{507, 318};
    transform->SetLocalPosition(MIDDLE_OF_BOARD);
    _animator->Play("EveryoneTubeHiddenLevelEffect_show");
    _showTime = Time::scene;
    StartRoutine(Co_PlayIdle());
}

Routine EveryoneTubeHiddenLevelEffect::Co_PlayIdle() {
    co_await Seconds(SIGN_MOVE_TIME);
    _animator->Play("EveryoneTubeHiddenLevelEffect_idle");
}

Routine EveryoneTubeHiddenLevelEffect::Co_Hide() {
    // Hidden 0.4 seconds after Show, it waits another 0.6; after 3 seconds it goes at once. The
    // minimum is longer than SIGN_MOVE_TIME, so the idle animation has begun before this one and
    // can't replace it.
    const double missing = DISPLAYING_MIN_TIME - (Time::scene - _showTime);
    if (missing > 0) co_await Seconds(missing);
    _animator->Play("EveryoneTubeHiddenLevelEffect_hide");
    co_await Seconds(SIGN_MOVE_TIME);
}
