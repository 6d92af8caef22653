#pragma once

#include <optional>

#include "data/model/clocks/SecondTicker.h"
#include "engine/values/DateTime.h"

class ServerModel;

// The clock of the game server, kept running between its replies by the time that passes here, so that moving the
// device's clock changes nothing. Before the first reply it is the device's clock.
class TimeSimulator {
public:
    explicit TimeSimulator(ServerModel& model) { Init(model); }
    void Init(ServerModel& model) { _model = &model; }

    bool Start();  // Simulate now and every second; false when it runs already
    void Stop();
    void Simulate();  // takes over the time of a new reply
    // When the request for the next reply was sent (Time::real). The computer may have slept until that was read.
    void NoteRequest(double sent) { _sent = sent; }

    bool isReady() const { return _isReady; }  // has had the server's time since it was stopped
    DateTime serverTime() const;
    DateTime localServerTime() const;                                            // in the player's zone
    double serverTimeToUnix() const { return serverTime().UnixMilliseconds(); }  // ms since 1970

private:
    void TakeOver(double replyTime);

    ServerModel* _model = nullptr;
    SecondTicker _updater;
    bool _isReady = false;
    double _latestServerTime = 0;  // of the last reply, ms since 1970
    double _markedRealTime = 0;    // Time::real at that moment
    std::optional<double> _sent;
};
