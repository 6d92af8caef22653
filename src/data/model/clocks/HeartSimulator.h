#pragma once

class ServerModel;

// The player's hearts, one of which comes back every half hour.
// Not built: hearts and timed items by the server's clock
class HeartSimulator {
public:
    explicit HeartSimulator(ServerModel& /*model*/) {}
    void Init(ServerModel& /*model*/) {}
    void Stop() {}

    int HeartCount() const { return maxHeartByTime(); }
    int maxHeartByTime() const { return 5; }
};
