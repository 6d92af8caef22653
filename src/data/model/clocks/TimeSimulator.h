#pragma once

#include "engine/values/DateTime.h"

class ServerModel;

// The clock of the game server, kept running between its replies by the time that passes here. Before the first reply
// it is the device's clock.
class TimeSimulator {
public:
    explicit TimeSimulator(ServerModel& model) { Init(model); }
    void Init(ServerModel& model) { _model = &model; }
    void Stop() { _isReady = false; }
    void Simulate();  // takes over the time of a new reply

    DateTime serverTime() const;
    DateTime localServerTime() const;  // in the player's zone

private:
    ServerModel* _model = nullptr;
    bool _isReady = false;         // has told the time since it was stopped
    double _latestServerTime = 0;  // of the last reply, ms since 1970
    double _markedRealTime = 0;    // Time::real at that moment
};
