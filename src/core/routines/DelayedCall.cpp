/*
 * Keeps the pending calls in one list and counts their time up frame by frame. Handles hold just a
 * number, which is looked up in the list whenever they are asked or stopped. Stopping or making a
 * call only marks its entry, and Update erases the marked ones after its loop, so indexes stay
 * valid while callbacks add or stop calls.
 */
#include "core/routines/DelayedCall.h"

#include <algorithm>
#include <utility>

#include "engine/Guard.h"
#include "engine/Time.h"

// Number 0 is the empty handle; real numbers start at 1.
DelayedCallObject::operator bool() const {
    auto& all = DelayedCall::Instance();
    return _number && all.Find(_number) != all._pending.end();
}

void DelayedCallObject::Stop() { DelayedCall::Instance().Stop(*this); }

DelayedCallObject DelayedCall::Call(float seconds, std::function<void()> callback, bool callRequiredOnCleared) {
    if (seconds <= 0 && callback) {
        callback();
        return {};
    }
    return Add(seconds, std::move(callback), callRequiredOnCleared);
}

DelayedCallObject DelayedCall::CallOneFrame(std::function<void()> callback) {
    return Add(0, std::move(callback), false);
}

DelayedCallObject DelayedCall::Add(float seconds, std::function<void()> callback, bool requiredOnCleared) {
    // Numbers only grow and entries are only appended, which keeps the list sorted for the binary
    // search in Find.
    _pending.push_back({++_lastNumber, 0, seconds, std::move(callback), requiredOnCleared});
    return DelayedCallObject(_lastNumber);
}

std::vector<DelayedCall::Pending>::iterator DelayedCall::Find(long number) {
    const auto found = std::ranges::lower_bound(_pending, number, {}, &Pending::number);
    // lower_bound gives the first number that is not smaller, so an erased call may land on its
    // successor; hence the comparison. An entry that is over counts as not found.
    return found != _pending.end() && found->number == number && !found->isOver ? found : _pending.end();
}

void DelayedCall::Stop(DelayedCallObject call) {
    const auto found = Find(call._number);
    if (found == _pending.end()) return;
    found->isOver = true;
    // Frees what the callback has captured now, and not only when the entry is erased.
    found->callback = nullptr;
}

// The time of this frame counts from the next one on, so that no call comes in the frame that made it.
void DelayedCall::Update() {
    for (size_t i = 0; i < _pending.size(); ++i) {
        Pending& call = _pending[i];
        if (call.isOver) continue;
        // The check comes before the adding. With a target of 0.5 and frames of 0.25, three
        // updates add time (0.25, 0.5, 0.75) and the fourth makes the call.
        if (call.elapsed <= call.target) {
            call.elapsed += float(Time::delta);
            continue;
        }
        // The callback is taken out of the entry before it runs, since it may add calls and so
        // move the list. After it, the reference above may dangle, so the entry is reached by
        // index again.
        if (const auto callback = std::exchange(call.callback, {})) Guarded(*this, "a delayed call", callback);
        _pending[i].isOver = true;
    }
    std::erase_if(_pending, [](const Pending& call) { return call.isOver; });
}

void DelayedCall::Dispose() {
    // Calls that a required callback adds here are reached by this loop too, and end with the
    // rest. Each entry is marked before its callback runs, so its handle already reads as none
    // there.
    for (size_t i = 0; i < _pending.size(); ++i) {
        _pending[i].isOver = true;
        const auto callback = std::exchange(_pending[i].callback, {});
        if (_pending[i].requiredOnCleared && callback) Guarded(*this, "a delayed call", callback);
    }
}
