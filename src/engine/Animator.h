#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/AnimationClip.h"
#include "engine/Component.h"

// The named states of an animated object: a table from state to clip, read from the content.
class AnimatorStates : public Asset {
public:
    struct State {
        std::string name;
        Ref<AnimationClip> clip;
        std::string next;                // played after this one, "" for none
    };
    std::vector<State> states;
    const State* Find(std::string_view name) const;
};

// Plays the named states of an object. Every play reports its end once, a loop once a pass, also when the
// state or its clip does not exist: then after half a second.
class Animator : public Component {
public:
    Ref<AnimatorStates> states;
    float speed = 1;                     // 0 freezes

    // From its start, also the current one, after resetting to the template's values. "" and "None" do nothing.
    void Play(std::string_view state, float normalizedTime = 0);
    void SetTrigger(std::string_view name) { Play(name); }
    void Stop();                         // stands still and reports nothing more
    void Rebind();                       // back to the template's values, without a state

    const std::string& StateName() const { return _state; }
    bool IsPlaying() const { return _playing; }
    float NormalizedTime() const;        // passes 1 and goes on
    bool HasState(std::string_view state) const;
    double LengthOf(std::string_view state) const;

    std::function<void(const std::string& state)> onFinished;

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Animate() override;

private:
    std::string _state;
    double _elapsed = 0;
    bool _playing = false;
};
