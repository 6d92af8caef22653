/*
 * Covers the board between levels, with one course for normal levels and one for hidden ones. Show
 * stores the type and starts the opening; Hide uses the same type and the start time to choose its
 * clip and its wait, so it belongs after a Show.
 */
#include "stage/tube/EveryoneTubeLoading.h"

#include "engine/Time.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "stage/tube/EveryoneTubeEffector.h"

COMPONENT(EveryoneTubeLoading);

void EveryoneTubeLoading::Describe(Fields& field) { FIELDS(field, _animator, _hiddenEffect); }

void EveryoneTubeLoading::Show(EType type) {
    _type = type;
    gameObject->SetActive(true);
    StartRoutine(Co_PlayIdle());
}

Routine EveryoneTubeLoading::Co_PlayIdle() {
    static constexpr Vector2 MIDDLE_OF_BOARD{507, 318};
    static constexpr float SECONDS_BEFORE_BAKER = 0.75f;
    transform->SetLocalPosition(MIDDLE_OF_BOARD);
    // Switched off first, as an earlier hidden showing leaves it on.
    _hiddenEffect->gameObject->SetActive(false);
    _showTime = Time::scene;
    if (_type == EType::HIDDEN) {
        _animator->Play("EveryoneTubeLoading_show_hidden");
        co_await Seconds(SECONDS_BEFORE_BAKER);
        _hiddenEffect->gameObject->SetActive(true);
        _hiddenEffect->Play("start1");
    } else {
        _animator->Play("EveryoneTubeLoading_show");
        co_await Seconds(EveryoneTubeEffector::LOADING_ANIMATION_OPEN_TIME);
        _animator->Play("EveryoneTubeLoading_idle");
    }
}

void EveryoneTubeLoading::Hide() { StartRoutine(Co_Hide()); }

Routine EveryoneTubeLoading::Co_Hide() {
    if (_type == EType::HIDDEN) {
        // A hidden showing that has lasted 1.2 seconds waits 0.8 more; after 2 seconds it closes
        // at once. Normal ones don't wait.
        const double missing = DISPLAYING_HIDDEN_LOADING_MIN_TIME - (Time::scene - _showTime);
        if (missing > 0) co_await Seconds(missing);
    }
    _animator->Play(_type == EType::HIDDEN ? "EveryoneTubeLoading_hide_hidden" : "EveryoneTubeLoading_hide");
    co_await Seconds(EveryoneTubeEffector::LOADING_ANIMATION_OPEN_TIME);
    gameObject->SetActive(false);
}
