/*
 * Plays clips on an object: Play starts the clock, and StepAnimation advances it, writes the pose
 * and then hands out the calls and pass ends that have come due. Handlers may start or stop a play
 * or disable the object, so StepAnimation, CallLacking and EndPass compare _play with the number
 * they began with. Values are written only while a window is open; the clock and the calls run
 * without one.
 */
#include "engine/motion/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/Screen.h"
#include "engine/motion/AnimatedValue.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/ComponentSteps.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"

COMPONENT(Animator);

// A curve may begin at whatever the value was before the play ("now", ClipReader.h).
static float ValueAt(float moment, const Curve& curve, float start) {
    const auto& keys = curve.Keys();
    // A first key of NaN stands for the start value, and such a curve needs a second key. From
    // start 10 to 20 at 0.5 seconds, moment 0.25 gives 15 with the default ease.
    if (keys.empty() || !std::isnan(keys[0].value) || moment >= keys[1].time) return curve.At(moment);
    const float passed = moment / keys[1].time;
    return start + (keys[1].value - start) * Eased(keys[1].ease.value_or(EEase::IN_OUT_SINE), passed);
}

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::Describe(Fields& field) { FIELDS(field, states, speed); }

void Animator::Awake() { Bind(); }

// Nobody sees the values without a window, so they are left alone then.
void Animator::Bind() {
    if (!Screen::IsOpen() || (_bound == states && (!states || _values.size() == states->Channels().size()))) return;
    _bound = states;
    // A new binding takes the present values for the template's, so the first has to come before a
    // clip moves them.
    _values.clear();
    if (!states) return;
    _values.reserve(states->Channels().size());
    // In the order of the channels, so that a track's channel is an index here. Where Find gives
    // null, the value does nothing.
    for (auto& channel : states->Channels())
        _values.emplace_back(channel.path.empty() ? transform : transform->Find(channel.path), channel.value);
}

void Animator::ResetValues() {
    Bind();
    for (auto& value : _values) value.Reset();
}

void Animator::Play(std::string_view state, float normalizedTime) {
    if (state.empty() || state == "None") return;
    auto* found = states ? states->Need(state) : nullptr;
    _state = state;
    _next = found ? found->next : "";
    _clock.Start(found ? found->clip : nullptr, found && found->clip && found->clip->loops, normalizedTime);
    _playing = true;
    _hasCalledLacking = false;
    ++_play;
    ComponentSteps::Wake(*this, ComponentSteps::ANIMATE);
    if (!Screen::IsOpen()) return;
    Bind();
    // Noted before the reset, so that a curve from "now" goes on from where the last play left the
    // value.
    for (auto& value : _values) value.NoteStart();
    ResetValues();
    ShowPose();
}

void Animator::Stop() {
    _playing = false;
    ++_play;
}

void Animator::Rebind() {
    Stop();
    _state.clear();
    _clock = {};
    if (Screen::IsOpen()) ResetValues();
}

bool Animator::HasState(std::string_view state) const { return states && states->Find(state); }

double Animator::LengthOf(std::string_view state) const {
    auto* found = states ? states->Find(state) : nullptr;
    return found && found->clip ? found->clip->length : 0;
}

void Animator::ShowPose() {
    if (!_clock.Clip()) return;
    Bind();  // the window may have opened during the play
    float moment = _clock.Moment();
    for (auto& track : _clock.Clip()->tracks) {
        // A channel of -1 becomes a huge size_t and ends here too.
        if (size_t(track.channel) >= _values.size()) return;  // its states or the window are gone
        auto& target = _values[size_t(track.channel)];
        float value = ValueAt(moment, track.curve, target.Start());
        // A sprite track's value is an index, cut to a whole number: 2.7 shows the third sprite.
        if (track.sprites.empty()) target.Set(value);
        else target.Set(track.sprites[size_t(value)]);
    }
}

void Animator::StepAnimation() {
    if (!_playing) return Component::StepAnimation();  // rests until the next play
    _clock.Advance(Time::delta * speed);
    if (Screen::IsOpen()) ShowPose();

    const long play = _play;
    while (GoesOn(play)) {
        if (auto* call = _clock.TakeCall()) Call(*call);
        else if (_clock.IsPassOver()) EndPass();
        else return;
    }
}

bool Animator::GoesOn(long play) const { return _playing && _play == play && IsActiveAndEnabled(); }

// The first component that knows the operation runs it.
void Animator::Call(const AnimationClip::Call& call) {
    bool isHeard = false;
    gameObject->ForEachComponent([&](Component& component) {
        if (isHeard) return;
        bool isWell = Guarded(component, "the call of an animation",
                              [&] { isHeard = component.OnAnimationCall(call.operation, call.text); });
        // A handler that fails counts as having heard, so no further component runs the call.
        isHeard |= !isWell;
    });
}

void Animator::CallLacking() {
    if (std::exchange(_hasCalledLacking, true)) return;
    const long play = _play;
    gameObject->ForEachComponent([&](Component& component) {
        if (!GoesOn(play)) return;
        for (auto& operation : component.RequiredCalls(_state)) {
            // Calls that the clip has are left to it; the rest go straight to the component that
            // requires them.
            if (!GoesOn(play) || (_clock.Clip() && _clock.Clip()->Calls(operation))) continue;
            Guarded(component, "the end of an animation", [&] { component.OnAnimationCall(operation, ""); });
        }
    });
}

void Animator::EndPass() {
    const long play = _play;
    CallLacking();
    if (!GoesOn(play)) return;

    _hasCalledLacking = false;
    _clock.EndPass();
    // Set before the report, so its handler already sees a finished play as stopped.
    _playing = _clock.Loops();
    // Both are copied, since the handler may replace onFinished or start a play that rewrites
    // _state.
    if (auto report = onFinished) Guarded(*this, "the end of an animation", [&] { report(std::string(_state)); });
    if (_play == play && !_playing && !_next.empty() && IsActiveAndEnabled()) Play(std::string(_next));
}
