/*
 * Carries a tween or a sequence through its delay, passes and end. Advance and Finish go through
 * ReachPass and ShowPart, which either puts a value on the target or hands the time on to the
 * steps. Calls run through Run, which reports whether the tween survived them; a false result
 * means that the work on it must stop. Punches and shakes share one TweenRest for a target and
 * property, which keeps the place they swing around apart from the sum of their offsets.
 */
#include "engine/motion/RunningTween.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <numbers>
#include <utility>
#include <vector>

#include "engine/Guard.h"
#include "engine/Time.h"

// The place of rest of a value that is punched or shaken. All that swings around it adds up, and it outlives a
// tween that was killed halfway, so that the next one finds the way back.
struct TweenRest {
    Ref<Object> target;
    const TweenProperty* property;
    TweenValue place, offset, shown;
    int users = 0;

    // What somebody else has written in the meantime is the new place.
    void Follow() {
        // The value is compared with what was read back after the last write, so a change from
        // elsewhere shows as a difference.
        TweenValue now = property->get(*target);
        if (!now.IsNear(shown)) place = shown = now;
    }

    void Swing(TweenValue before, TweenValue now) {
        Follow();
        // Among several, just the own share changes: with shares of 3 and 2 the offset is 5, and
        // when the 3 becomes 1 it is 3.
        offset = users == 1 ? now : offset + now - before;  // back exactly to the place in the end
        property->set(*target, place + offset);
        shown = property->get(*target);
    }

    static TweenRest* Of(Object& target, const TweenProperty& property) {
        static auto* all = new std::vector<std::unique_ptr<TweenRest>>;
        // An unused entry stays as long as the target still shows the displaced value; once that
        // has changed or the target is gone, its place means nothing more. The entries are held by
        // pointer, so those in use keep their address when others come and go.
        std::erase_if(*all, [](auto& rest) {
            return rest->users == 0 && (!rest->target || !rest->property->get(*rest->target).IsNear(rest->shown));
        });
        auto known = std::find_if(all->begin(), all->end(),
                                  [&](auto& rest) { return rest->target == &target && rest->property == &property; });
        if (known != all->end()) return known->get();
        TweenValue now = property.get(target);
        all->push_back(std::make_unique<TweenRest>(TweenRest{&target, &property, now, {}, now}));
        return all->back().get();
    }
};

namespace {

TweenValue Between(const TweenValue& from, const TweenValue& to, float part) {
    // The ends are returned as they are, since the sum could miss them by a rounding error.
    return part == 0 ? from : part == 1 ? to : from + (to - from) * part;
}

// The short way round, and then the whole turns that are asked for.
float TurnTo(float from, float to) { return from + std::remainder(to - from, 360.0f) + 360 * std::trunc(to / 360); }

}  // namespace

double RunningTween::Length() const {
    return delay + (loops < 0 ? std::numeric_limits<double>::infinity() : seconds * loops);
}

bool RunningTween::IsOf(const Object& object) const {
    if (target == &object || holder == &object) return true;
    for (auto* step = firstStep; step; step = step->nextStep)
        if (step->IsOf(object)) return true;
    return false;
}

bool RunningTween::IsOrphaned() const {
    if (!target) return true;
    for (auto* step = firstStep; step; step = step->nextStep)
        if (step->IsOrphaned()) return true;
    return false;
}

// Steps have no serial of their own, so the root's tells whether the call has ended the tween. A
// call may also have destroyed a target, in which case the whole tween ends here.
template <class Call, class... Arguments> bool RunningTween::Run(const Call& call, Arguments... arguments) {
    if (!call) return true;
    RunningTween& root = Root();
    const long before = root.serial;
    Guarded(target.Get(), "the call of a tween", [&] { call(arguments...); });
    if (root.serial == before && root.IsOrphaned()) root.End();
    return root.serial == before;
}

void RunningTween::Advance(double time) {
    elapsed = time;
    if (!Time::Reached(time, delay) || (!hasBegun && !Begin())) return;

    double inside = time - delay;
    if (loops >= 0 && Time::Reached(inside, seconds * loops)) return Finish();
    // The small addition keeps rounding from counting a full pass as unfinished. With 0.5 seconds
    // a pass, 1.2 seconds lie in pass 2 at part 0.4. An endless tween without length gets one pass
    // for each Advance.
    if (!ReachPass(seconds > 0 ? int((inside + 1e-6) / seconds) : pass + 1)) return;
    ShowPart(seconds > 0 ? std::clamp(inside / seconds - pass, 0.0, 1.0) : 1);
}

bool RunningTween::Begin() {
    // Set before the call, so that a Finish from within onStart does not begin again. Rewind
    // leaves it set, so repeated steps keep their from and to and a relative goal is added just
    // once.
    hasBegun = true;
    if (!Run(onStart)) return false;
    if (!property) return true;
    if (!hasFrom) from = property->get(*target);
    // The start is known only now, after the delay. An angle goes the short way: from 350 to 10 it
    // runs to 370.
    if (isRelative) to = from + to;
    else if (property->isAngle) to = {TurnTo(from.x, to.x), TurnTo(from.y, to.y), TurnTo(from.z, to.z)};
    return true;
}

void RunningTween::Finish() {
    if (std::exchange(isDone, true)) return;  // completed by one of its own calls
    // Goes through the remaining passes up to the last one; an endless tween ends with its current
    // pass. Two passes back and forth therefore end at the start value.
    if ((!hasBegun && !Begin()) || !ReachPass(loops > 0 ? loops - 1 : pass) || !ShowPart(1)) return;
    LeaveRest();
    // A step stays part of its sequence, where isDone marks it as over; only a root ends here,
    // before onComplete runs.
    if (!parent) End();
    Run(onComplete);
}

void RunningTween::End() {
    serial = 0;
    LeaveRest();
    for (auto* step = firstStep; step; step = step->nextStep) step->End();
}

bool RunningTween::ReachPass(int next) {
    while (pass < next) {
        // A pass that a long frame skips is still shown at its end, so the steps in it get their
        // turn.
        if (!ShowPart(1)) return false;
        ++pass;
        if (!backAndForth) Rewind();
    }
    return true;
}

bool RunningTween::ShowPart(double part) {
    bool isBackwards = backAndForth && pass % 2 == 1;
    double shown = isBackwards ? 1 - part : part;
    if (kind != EKind::SEQUENCE) Show(float(shown));
    else if (isBackwards) ShowStepsAt(firstStep, shown * seconds);
    else if (!AdvanceSteps(shown * seconds)) return false;
    return Run(onUpdate, float(part));
}

void RunningTween::Show(float part) {
    const auto put = [this](TweenValue v) {
        property->set(*target, snaps ? TweenValue(std::rint(v.x), std::rint(v.y), std::rint(v.z), std::rint(v.w)) : v);
    };
    switch (kind) {
        case EKind::WAY: return put(Between(from, to, part < 1 ? Eased(ease, part) : 1));
        case EKind::JUMP: {
            // The fraction of the current jump gives a parabola that peaks at its middle: with two
            // jumps, way 0.25 stands at full height and 0.5 is back on the line.
            float way = part < 1 ? Eased(ease, part) : 1, arc = way * float(count) - std::floor(way * float(count));
            TweenValue place = Between(from, to, way);
            place.y += height * 4 * arc * (1 - arc);
            return put(place);
        }
        case EKind::CALL:
            if (set) Run(set, Between(from, to, part < 1 ? Eased(ease, part) : 1).x);
            return;
        default: return Swing(part);
    }
}

void RunningTween::Swing(float part) {
    // The rest is taken up at the first swing and counted once; LeaveRest gives it back.
    if (!_rest) ++(_rest = TweenRest::Of(*target, *property))->users;
    TweenValue next;
    if (kind == EKind::SHAKE) {
        next = ShakenOffset(part);
    } else if (part < 1) {
        // The sine turns count times, while the strength falls to 0. With a count of 4 the first
        // peak is at part 0.125, where 0.875 / 0.875 gives full strength; the second, at 0.375,
        // has about 0.71 of it, times the elasticity.
        float way = std::sin(part * float(count) * std::numbers::pi_v<float>);
        float strength = (1 - part) / (1 - 0.5f / float(count));  // the first swing goes all the way
        next = to * (way * strength * (way < 0 ? elasticity : 1));
    }
    _rest->Swing(_offset, next);
    _offset = next;
}

TweenValue RunningTween::ShakenOffset(float part) {
    if (part >= 1) return {};
    int swing = int(part * float(count));
    // A new move starts where the last one was shown, so the value does not leap even if a frame
    // skipped some moves. The last move leads back to rest.
    if (swing != _swing) {
        if (swing == 0)
            _random = Random::Source();  // a copy: the same game shakes alike, and no number is taken from it
        _direction = swing == 0 ? _random.Float(0, 360) : _direction + 180 + _random.Float(-randomness, randomness);
        float strength = fades ? 1 - float(swing) / float(count) : 1;
        float turned = (swing % 2 ? -1 : 1) * (1 - _random.Float(0, randomness) / 180);
        float angle = ToRadians(_direction);
        _swingFrom = _offset;
        _swingTo = TweenValue(std::cos(angle) * to.x, std::sin(angle) * to.y, turned * to.z) * strength;
        if (swing == count - 1) _swingTo = {};
        _swing = swing;
    }
    return Between(_swingFrom, _swingTo, Eased(EEase::OUT_QUAD, part * float(count) - float(swing)));
}

void RunningTween::LeaveRest() {
    if (!_rest) return;
    _rest->offset = _rest->offset - _offset;
    // Back at its place the entry is no longer needed, and without a target Of will drop it. If
    // still displaced, it stays for the next tween.
    if (--_rest->users == 0 && _rest->shown.IsNear(_rest->place)) _rest->target = nullptr;
    _rest = nullptr;
    _offset = {};
    _swing = -1;
}

bool RunningTween::AdvanceSteps(double time) {
    const long before = Root().serial;
    for (auto* step = firstStep; step; step = step->nextStep) {
        double length = step->Length();
        if (!step->isDone) step->Advance(std::min(time, length));
        if (Root().serial != before) return false;
        if (!step->isDone) return true;
        // What a step does not use goes to the next: with steps of 0.2 and 0.3 seconds, a time of
        // 0.35 finishes the first and puts the second at 0.15.
        time -= length;
    }
    return true;
}

// On the way back the last step comes first; those that lie ahead still stand at their end.
void RunningTween::ShowStepsAt(RunningTween* step, double time) {
    if (!step) return;
    // Later steps are placed first, so where two move the same value the earlier one has the last
    // word. Their time may be negative, which ShowAt takes as their start.
    ShowStepsAt(step->nextStep, time - step->Length());
    if (time < step->Length()) step->ShowAt(time);
}

void RunningTween::ShowAt(double time) {
    double inside = std::max(0.0, time - delay);
    // Works from the time alone: with 0.5 seconds, two loops and 0.7 seconds inside, it is pass 1
    // at part 0.4, or 0.6 when that pass runs backwards.
    pass = seconds > 0 ? std::min(int(inside / seconds), loops - 1) : 0;
    double part = seconds > 0 ? std::min(inside / seconds - pass, 1.0) : 0;
    if (backAndForth && pass % 2 == 1) part = 1 - part;
    if (kind == EKind::SEQUENCE) ShowStepsAt(firstStep, part * seconds);
    else Show(float(part));
}

void RunningTween::Rewind() {
    if (kind != EKind::SEQUENCE) return;
    // Puts the values back to their start before the marks are cleared, so that AdvanceSteps can
    // run the steps again.
    ShowStepsAt(firstStep, 0);
    for (auto* step = firstStep; step; step = step->nextStep) step->isDone = false, step->pass = 0;
}
