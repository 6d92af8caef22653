#include "data/model/clocks/TimeSimulator.h"

#include <utility>

#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "engine/Log.h"
#include "engine/Time.h"

bool TimeSimulator::Start() {
    if (_updater.IsRunning()) return false;
    Simulate();
    _updater.Start("TimeSimulator", [this] { Simulate(); });
    return true;
}

void TimeSimulator::Stop() {
    _updater.Stop();
    _isReady = false;
}

void TimeSimulator::Simulate() {
    if (_model->_stm == 0) return Log::Error("[SERVER_HEART] not initialed ServerModel");
    if (_latestServerTime != _model->_stm) TakeOver(_model->_stm);
    if (!std::exchange(_isReady, true)) _model->RefreshInfinityItemData();
}

// The server has written the reply at some moment since the request. As long as the clock agrees with that, it knows
// better than a reply that has waited here for a night.
void TimeSimulator::TakeOver(double replyTime) {
    const double waited = Time::real - std::exchange(_sent, std::nullopt).value_or(Time::real);
    const double ahead = (serverTimeToUnix() - replyTime) / 1000;
    _markedRealTime = Time::real - (ahead >= 0 && ahead <= waited ? ahead : 0);
    _latestServerTime = replyTime;
}

DateTime TimeSimulator::serverTime() const {
    if (_latestServerTime == 0) return DateTime::UtcNow();
    return DateTime::FromUnixMilliseconds(_latestServerTime).AddSeconds(Time::real - _markedRealTime);
}

DateTime TimeSimulator::localServerTime() const { return serverTime().AddHours(QorVXP::GLOBAL_TIME_OFFSET()); }
