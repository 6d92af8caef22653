#pragma once

#include "engine/motion/AnimationClip.h"

// The time within one play of a clip: what it has to call, and when a pass is over. Without a clip it runs for half
// a second, so that whoever waits for the end goes on.
class ClipClock {
public:
    static constexpr double MISSING_SECONDS = 0.5;

    void Start(Ref<AnimationClip> clip, bool loops, float part = 0);
    void Advance(double seconds);        // counts from the frame after the start on
    void CountAtOnce() { _since = -1; }  // also in the frame of the start
    void Seek(double seconds);           // skips the calls and the ends of passes that lie before

    AnimationClip* Clip() const { return _clip.Get(); }
    bool Loops() const { return _loops; }
    double Elapsed() const { return _elapsed; }
    float Moment() const;                                         // the time at which the clip's curves are read
    double Left() const { return _elapsed - _length * _passes; }  // seconds into the current pass
    float Part() const;  // the normalised time; 1 and more once the end was reached

    // What is due, one after the other: the calls of a pass, then its end.
    const AnimationClip::Call* TakeCall();
    bool IsPassOver() const;
    void EndPass();

private:
    Ref<AnimationClip> _clip;
    bool _loops = false;
    bool _hasTurned = false;  // a loop of one frame ends once in every frame
    double _elapsed = 0, _length = 0;
    long _since = 0;
    int _passes = 0;
    size_t _nextCall = 0;
};
