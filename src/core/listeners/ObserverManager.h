#pragma once

#include <array>
#include <vector>

#include "core/listeners/EObserverEventKey.h"
#include "engine/objects/Object.h"
#include "engine/values/Parameters.h"

// Hears of happenings elsewhere in the game. A receiver is an Object too, so that it drops out when it ends.
class IHashReceiver {
public:
    virtual ~IHashReceiver() = default;
    virtual void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) = 0;
};

// Tells receivers of an event by its key, inside the call and in the order in which they were added. Those that
// come during a dispatch hear the next one; one that goes can make a later one miss this dispatch.
class ObserverManager {
public:
    static ObserverManager& it();

    void AddEventListener(IHashReceiver& receiver, EObserverEventKey key);  // once for each key
    void RemoveEventListener(const IHashReceiver& receiver);
    void RemoveEventListener(const IHashReceiver& receiver, EObserverEventKey key);
    void RemoveAllEventListeners();

    void Dispatch(EObserverEventKey key, const Parameters& parameters = nullptr);

private:
    std::array<std::vector<Ref<IHashReceiver>>, OBSERVER_EVENT_KEY_COUNT> _receivers;
    int _depth = 0;
};
