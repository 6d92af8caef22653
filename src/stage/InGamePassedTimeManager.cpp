/*
 * Tells listeners when the player has been idle long enough, measured in scene time. Callbacks for
 * the same length share one entry with its flag and call count. Nothing is called until
 * InitStartTime has run; a move clears the flags but keeps the counts.
 */
#include "stage/InGamePassedTimeManager.h"

#include <algorithm>

#include "engine/Time.h"

int InGamePassedTimeManager::AddInteractedCallback(float idleSeconds, Callback callback) {
    auto idleness = std::find_if(_idlenesses.begin(), _idlenesses.end(),
                                 [&](const Idleness& known) { return known.seconds == idleSeconds; });
    if (idleness == _idlenesses.end()) idleness = _idlenesses.insert(idleness, Idleness{.seconds = idleSeconds});
    idleness->callbacks.emplace_back(++_lastNumber, std::move(callback));
    return _lastNumber;
}

void InGamePassedTimeManager::DeleteInteractedCallback(int number) {
    for (Idleness& idleness : _idlenesses)
        std::erase_if(idleness.callbacks, [&](const auto& callback) { return callback.first == number; });
    // An entry goes with its last callback, so the same length added later counts from zero.
    std::erase_if(_idlenesses, [](const Idleness& idleness) { return idleness.callbacks.empty(); });
}

void InGamePassedTimeManager::InitStartTime() {
    _inited = true;
    _startTime = Time::scene;
    ResetInteractedTime();
}

void InGamePassedTimeManager::ResetInteractedTime() {
    _interactedTime = Time::scene;
    for (Idleness& idleness : _idlenesses) idleness.called = false;
}

// With 5 seconds, calls come at 5 and 10 idle seconds. After a move the next comes at 5 again, the
// third in all, and the one after at (3 + 1) * 5 = 20.
bool InGamePassedTimeManager::Idleness::IsDue(float idleSeconds) const {
    return seconds <= idleSeconds && (!called || float(callCount + 1) * seconds <= idleSeconds);
}

// The callbacks run when all are known, since they may add and delete some.
void InGamePassedTimeManager::AdvancedTime() {
    if (!_inited) return;
    std::vector<Callback> due;
    for (Idleness& idleness : _idlenesses) {
        if (!idleness.IsDue(GetPassedInteractedTime())) continue;
        idleness.called = true;
        ++idleness.callCount;
        for (const auto& [number, callback] : idleness.callbacks) due.push_back(callback);
    }
    for (const Callback& callback : due) callback();
}

// The last number is kept, so an old number can't delete a callback added later.
void InGamePassedTimeManager::Clear() {
    _inited = false;
    _idlenesses.clear();
}

float InGamePassedTimeManager::GetPassedTimeFromStart() const { return float(Time::scene - _startTime); }
float InGamePassedTimeManager::GetPassedInteractedTime() const { return float(Time::scene - _interactedTime); }
