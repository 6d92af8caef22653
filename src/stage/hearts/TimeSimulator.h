#pragma once

#include "engine/DateTime.h"

class ServerModel;

// The clock of the game server, kept running between its replies. Before the first reply it is the device's clock.
class TimeSimulator {
public:
    explicit TimeSimulator(ServerModel& /*model*/) {}
    void Init(ServerModel& /*model*/) {}
    void Stop() {}
    void Simulate(float /*seconds*/) {}

    DateTime serverTime() const { return DateTime::UtcNow(); }
    DateTime localServerTime() const { return DateTime::Now(); }
};
