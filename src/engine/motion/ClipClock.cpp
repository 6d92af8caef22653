/*
 * Counts the time of one play and hands out in order what falls due. Start and Seek set the time
 * and skip earlier calls, Advance adds to it, and TakeCall gives one due call at a time. When
 * IsPassOver is true, the caller answers with EndPass, which makes the calls due afresh.
 */
#include "engine/motion/ClipClock.h"

#include <algorithm>
#include <cmath>

#include "engine/Time.h"

void ClipClock::Start(Ref<AnimationClip> clip, bool loops, float part) {
    _clip = clip;
    _loops = loops;
    _length = clip ? clip->length : MISSING_SECONDS;
    _elapsed = _length * part;
    _since = Time::frame;
    _passes = 0;
    _nextCall = 0;
    _hasTurned = false;
    if (part > 0 && clip)
        while (_nextCall < clip->calls.size() && clip->calls[_nextCall].time < _elapsed) ++_nextCall;
}

void ClipClock::Advance(double seconds) {
    if (_since != Time::frame) _elapsed += seconds;
    _hasTurned = false;
}

void ClipClock::Seek(double seconds) {
    _elapsed = std::max(seconds, 0.0);
    // With a length of 1, seeking a loop to 2.5 counts two passes and leaves 0.5 seconds in the
    // third.
    _passes = _loops && _length > 0 ? int(_elapsed / _length) : 0;
    _nextCall = 0;
    while (_clip && _nextCall < _clip->calls.size() && _clip->calls[_nextCall].time < Left()) ++_nextCall;
}

float ClipClock::Moment() const {
    return float(_loops && _length > 0 ? std::fmod(_elapsed, _length) : std::min(_elapsed, _length));
}

float ClipClock::Part() const {
    float part = _length > 0 ? float(_elapsed / _length) : float(_passes);
    return _passes > 0 ? std::max(part, 1.0f) : part;
}

const AnimationClip::Call* ClipClock::TakeCall() {
    auto* clip = _clip.Get();
    if (!clip || _nextCall >= clip->calls.size() || _since == Time::frame) return nullptr;
    auto& call = clip->calls[_nextCall];
    if (!Time::Reached(Left(), call.time)) return nullptr;
    ++_nextCall;
    return &call;
}

bool ClipClock::IsPassOver() const {
    // A clip of length 0 has reached its end at once, so _hasTurned holds back a second end until
    // the next Advance.
    return _since != Time::frame && Time::Reached(Left(), _length) && !(_length <= 0 && _hasTurned);
}

void ClipClock::EndPass() {
    ++_passes;
    _nextCall = 0;
    _hasTurned = true;
}
