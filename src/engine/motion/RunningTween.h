#pragma once

#include <functional>

#include "engine/motion/Ease.h"
#include "engine/motion/TweenProperty.h"
#include "engine/values/Random.h"

struct TweenRest;

// One tween, or one step of a sequence: what it does with the time that has passed.
struct RunningTween {
    enum class EKind { WAY, JUMP, PUNCH, SHAKE, CALL, SEQUENCE };

    long serial = 0;  // 0 for a finished tween and for a step of a sequence
    EKind kind = EKind::WAY;
    EEase ease = EEase::OUT_QUAD;
    Ref<Object> target;
    const Object* holder = nullptr;  // the scene object of a target that is a component
    const TweenProperty* property = nullptr;
    TweenValue from, to;  // of a punch or shake: to is how far it goes

    long since = 0;  // the frame in which it was made
    double elapsed = 0, delay = 0, seconds = 0;
    int loops = 1, pass = 0;  // -1 loops for ever
    bool backAndForth = false, isRelative = false, hasFrom = false, snaps = false;
    bool hasBegun = false, isPaused = false, isDone = false;

    float height = 0;      // of jumps
    int count = 1;         // of jumps, or of the changes of direction of a punch or shake
    float elasticity = 1;  // how far a punch swings back
    float randomness = 0;  // degrees by which a shake leaves its straight way back
    bool fades = true;

    std::function<void()> onStart, onComplete;
    std::function<void(float)> onUpdate, set;

    // The links between a sequence and its steps.
    RunningTween *parent = nullptr, *firstStep = nullptr, *nextStep = nullptr;

    void Advance(double time);  // to so many seconds since it was made
    void Finish();              // at once
    void End();                 // wherever it is; nothing more is called

    double Length() const;
    bool IsOf(const Object& object) const;
    bool IsOrphaned() const;  // one of its targets is gone

private:
    // These are false when a call has ended the tween.
    bool Begin();
    bool ReachPass(int next);
    bool ShowPart(double part);
    bool AdvanceSteps(double time);
    template <class Call, class... Arguments> bool Run(const Call& call, Arguments... arguments);

    void Show(float part);
    void Swing(float part);
    TweenValue ShakenOffset(float part);
    void ShowAt(double time);
    static void ShowStepsAt(RunningTween* step, double time);
    void Rewind();
    void LeaveRest();
    RunningTween& Root() { return parent ? parent->Root() : *this; }

    TweenRest* _rest = nullptr;
    TweenValue _offset;  // the shake's current offset from the resting value
    int _swing = -1;     // which of a shake's moves is on
    TweenValue _swingFrom, _swingTo;
    RandomSource _random;
    float _direction = 0;
};
