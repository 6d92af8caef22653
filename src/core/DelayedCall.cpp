/*
 * Runs callbacks after a number of seconds, from one component that is created on first use and
 * outlives scene changes. Each waiting call has a number, and the handle given out holds just that
 * number, so it stays usable while the list grows and shrinks. Update counts the time and runs
 * what is due; Dispose empties the list and runs only the calls that asked for it.
 */
#include "core/DelayedCall.h"

#include <algorithm>
#include <utility>

#include "engine/Guard.h"
#include "engine/Time.h"

DelayedCallObject::operator bool() const {
    auto& all = DelayedCall::Instance();
    // A handle with the number 0 stands for no call, as Call returns it when the callback has
    // already run.
    return _number && all.Find(_number) != all._pending.end();
}

void DelayedCallObject::Stop() { DelayedCall::Instance().Stop(*this); }

DelayedCall& DelayedCall::Instance() {
    if (!_instance) {
        auto object = GameObject::Create("DelayedCall");
        object->KeepAcrossScenes();
        _instance = object->AddComponent<DelayedCall>();
    }
    return *_instance;
}

DelayedCallObject DelayedCall::Call(float seconds, std::function<void()> callback, bool callRequiredOnCleared) {
    // Runs before this returns. CallOneFrame goes straight to Add to avoid this and wait at least
    // a frame.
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
    _pending.push_back({++_lastNumber, 0, seconds, std::move(callback), requiredOnCleared});
    return DelayedCallObject(_lastNumber);
}

std::vector<DelayedCall::Pending>::iterator DelayedCall::Find(long number) {
    return std::find_if(_pending.begin(), _pending.end(), [&](const Pending& call) { return call.number == number; });
}

void DelayedCall::Stop(DelayedCallObject call) {
    if (auto found = Find(call._number); found != _pending.end()) _pending.erase(found);
}

// The time of this frame counts from the next one on, so that no call comes in the frame that made it.
void DelayedCall::Update() {
    for (size_t i = 0; i < _pending.size();) {
        Pending& call = _pending[i];
        // The time is compared before it is added: with a target of 0.5 and frames of 0.25, the
        // updates see 0, 0.25, 0.5 and 0.75, and the fourth one runs the call.
        if (call.elapsed <= call.target) {
            call.elapsed += float(Time::delta);
            ++i;
            continue;
        }
        // The callback may add or stop calls, which can move the list and leave the reference
        // dangling. So number and callback are taken out first, and the entry is looked up again
        // by number. The index stays, as the next call slides into this place.
        long number = call.number;
        auto callback = std::move(call.callback);
        if (callback) Guarded(*this, "a delayed call", callback);
        Stop(DelayedCallObject(number));
    }
}

void DelayedCall::Dispose() {
    while (!_pending.empty()) {
        // Taken off the list before it runs, so the callback can add or stop calls. Those it adds
        // are handled by this same loop.
        Pending call = std::move(_pending.front());
        _pending.erase(_pending.begin());
        if (call.requiredOnCleared && call.callback) Guarded(*this, "a delayed call", call.callback);
    }
}
