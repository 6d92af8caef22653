#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/AnimatorStates.h"
#include "engine/motion/ClipClock.h"
#include "engine/objects/Component.h"

class AnimatedValue;

// Plays the named states of an object. Every play reports its end once, a loop once a pass, also when the
// state or its clip does not exist: then after half a second.
class Animator : public Component {
public:
    Animator();
    ~Animator() override;

    Ref<AnimatorStates> states;
    float speed = 1;  // 0 freezes

    // From its start, also the current one, after resetting to the template's values. "" and "None" do nothing.
    void Play(std::string_view state, float normalizedTime = 0);
    void SetTrigger(std::string_view name) { Play(name); }
    void Stop();    // stands still and reports nothing more
    void Rebind();  // back to the template's values, without a state

    const std::string& StateName() const { return _state; }
    bool IsPlaying() const { return _playing; }
    float NormalizedTime() const { return _clock.Part(); }  // 1 and more once the end was reached
    bool HasState(std::string_view state) const;
    double LengthOf(std::string_view state) const;

    std::function<void(const std::string& state)> onFinished;

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void StepAnimation() override;

private:
    void Bind();
    void ResetValues();
    void ShowPose();
    void Call(const AnimationClip::Call& call);
    void CallLacking();
    void EndPass();
    bool GoesOn(long play) const;  // false when a call has ended this play or switched the object off

    std::string _state, _next;
    ClipClock _clock;
    bool _playing = false;
    bool _hasCalledLacking = false;  // a required call that the clip lacks was made up for in this pass
    long _play = 0;                  // incremented by every Play

    Ref<AnimatorStates> _bound;
    std::vector<AnimatedValue> _values;  // by channel
};
