/*
 * Keeps one list of references for each key and calls ReceiveEvent on those in it when that part
 * of the state changes. Dispatch goes through a copy of the list and checks it against the live
 * one, so a listener may add or remove listeners, itself included, while it is being called.
 */
#include "data/model/ServerModelListeners.h"

#include <algorithm>

#include "engine/Guard.h"
#include "engine/Log.h"

void ServerModelListeners::AddEventListener(IServerModelListener& listener, EEventListenerKey key) {
    const Ref<IServerModelListener> added(&listener);
    if (!added) return Log::Error("[ServerModel] a listener that is destroyed, or no Object, hears nothing");
    _listeners[size_t(key)].push_back(added);
}

void ServerModelListeners::RemoveEventListener(const IServerModelListener& listener, EEventListenerKey key) {
    auto& listeners = _listeners[size_t(key)];
    const auto last = std::find(listeners.rbegin(), listeners.rend(), &listener);
    // A reverse iterator's base lies one past its element, hence the step: of A, B, A the second A
    // goes.
    if (last != listeners.rend()) listeners.erase(std::next(last).base());
}

void ServerModelListeners::RemoveEventListener(const IServerModelListener& listener) {
    for (size_t key = 0; key < _listeners.size(); ++key) RemoveEventListener(listener, EEventListenerKey(key));
}

void ServerModelListeners::RemoveAllListeners() {
    for (auto& listeners : _listeners) listeners.clear();
}

void ServerModelListeners::Dispatch(EEventListenerKey key) {
    auto& listeners = _listeners[size_t(key)];
    std::erase(listeners, nullptr);  // those that have ended
    const auto now = listeners;
    // An earlier listener in this round may have destroyed a later one, which is then null, or
    // removed it, which only the live list shows.
    for (const auto& listener : now)
        if (listener && std::find(listeners.begin(), listeners.end(), listener) != listeners.end())
            Guarded(listener.GetObject(), "a change of the player's state", [&] { listener->ReceiveEvent(key); });
}

void ServerModelListeners::Dispatch(std::string_view key) {
    if (const auto known = FindEnum<EEventListenerKey>(key)) Dispatch(*known);
}
