/*
 * Keeps one list of receivers for each event key and calls them directly from Dispatch. Entries
 * are weak: a receiver that has ended reads as null, is skipped, and is swept out later. Handlers
 * may add, remove or dispatch again while a dispatch runs.
 */
#include "core/listeners/ObserverManager.h"

#include <algorithm>

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Single.h"

ObserverManager& ObserverManager::it() { return Single<ObserverManager>(); }

void ObserverManager::AddEventListener(IHashReceiver& receiver, EObserverEventKey key) {
    Ref<IHashReceiver> listener(&receiver);
    if (!listener) return Log::Error("[ObserverManager] a receiver that is destroyed, or no Object, hears nothing");
    auto& receivers = _receivers[size_t(key)];
    if (std::find(receivers.begin(), receivers.end(), listener) == receivers.end()) receivers.push_back(listener);
}

void ObserverManager::RemoveEventListener(const IHashReceiver& receiver) {
    for (auto& receivers : _receivers) std::erase(receivers, &receiver);
}

void ObserverManager::RemoveEventListener(const IHashReceiver& receiver, EObserverEventKey key) {
    std::erase(_receivers[size_t(key)], &receiver);
}

void ObserverManager::RemoveAllEventListeners() {
    for (auto& receivers : _receivers) receivers.clear();
}

void ObserverManager::Dispatch(EObserverEventKey key, const Parameters& parameters) {
    auto& receivers = _receivers[size_t(key)];
    ++_depth;
    // The count is fixed at the start, so newcomers wait, and the second check covers a list that
    // shrinks under the loop.
    for (size_t i = 0, count = receivers.size(); i < count && i < receivers.size(); ++i)
        if (auto receiver = receivers[i])
            Guarded(dynamic_cast<const Object*>(receiver.Get()), "an event",
                    [&] { receiver->ReceiveEvent(key, parameters); });
    // Only the outermost dispatch sweeps nulls; a nested one would shift the indices an outer loop
    // still uses.
    if (--_depth == 0) std::erase(receivers, nullptr);
}
