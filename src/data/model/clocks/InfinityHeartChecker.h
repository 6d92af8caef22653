#pragma once

#include <string>

#include "core/listeners/Observable.h"
#include "data/model/ServerModelListeners.h"
#include "data/model/clocks/TimedItem.h"

// Hearts that don't run out for a time. While an event gives them, the heart display is told to show its banner.
class InfinityHeartChecker : public Object, public IServerModelListener {
public:
    explicit InfinityHeartChecker(ServerModel& model);
    void Clear();  // stops following the player's items

    bool IsPlaying() { return TimedItem::IsRunning(GetLeftTime()); }
    TimeSpan GetLeftTime();  // below 0 when they are over
    bool IsEventPlaying() const { return _isEvent; }
    const std::string& EventName() const { return _eventName; }

    // Told when the player's items have changed, not when the time is over.
    Listeners<InfinityHeartChecker&> Callback;

    void UpdateData(bool isInit);
    void ReceiveEvent(EEventListenerKey key) override;

private:
    ServerModel& _model;
    TimedItem _hearts;
    bool _isEvent = false;
    std::string _eventName;
};
