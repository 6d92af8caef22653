#pragma once

#include "data/model/ServerModelListeners.h"
#include "data/model/clocks/TimedItem.h"

// Tamsin, who helps in stages for a time and drops something useful now and then.
class TamsinSupportChecker : public Object, public IServerModelListener {
public:
    explicit TamsinSupportChecker(ServerModel& model);
    void Clear();  // stops following the player's items

    bool IsPlaying() { return TimedItem::IsRunning(GetLeftTime()); }
    TimeSpan GetLeftTime();  // 0 or less when she is gone

    void UpdateData();
    void ReceiveEvent(EEventListenerKey key) override;

private:
    ServerModel& _model;
    TimedItem _support;
};
