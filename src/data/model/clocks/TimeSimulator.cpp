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
    if (std::exchange(_latestServerTime, _model->_stm) != _model->_stm) _markedRealTime = Time::real;
    if (!std::exchange(_isReady, true)) _model->RefreshInfinityItemData();
}

DateTime TimeSimulator::serverTime() const {
    if (_latestServerTime == 0) return DateTime::UtcNow();
    return DateTime::FromUnixMilliseconds(_latestServerTime).AddSeconds(Time::real - _markedRealTime);
}

DateTime TimeSimulator::localServerTime() const { return serverTime().AddHours(QorVXP::GLOBAL_TIME_OFFSET()); }
