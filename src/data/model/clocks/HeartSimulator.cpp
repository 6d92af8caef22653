/*
 * Grows the player's hearts between server replies. Each tick takes over the model's count and
 * change time if they are new, works out from the server's clock how many whole intervals have
 * passed, and stores the grown count through a sync call whose callback shows it. The count and
 * the time from which hearts grow belong together, so FollowModel takes both over in one step.
 * While a sync is under way, growth writes nothing more.
 */
#include "data/model/clocks/HeartSimulator.h"

#include <algorithm>
#include <cmath>

#include "core/ExtensionMethod.h"
#include "data/AskEvents.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"

using ServerDatas::CardTime;

static DateTime TimeOfChange(const std::string& milliseconds) {
    return DateTime::FromUnixMilliseconds(ExtensionMethod::DoubleValue(milliseconds));
}

void HeartSimulator::Init(ServerModel& model) {
    _model = &model;
    _heartCount.Reset();
    _nextHeartRemainSeconds.Reset();
    // An empty time equals no known one, so FollowModel can't take its early way out after this
    // and takes the model's values over afresh.
    _latestServerHeartChangedTime.clear();
    _simulatedHeartChangeTime = {};
    _fakeValue = 0;
    _doneHeartCard = {};
}

bool HeartSimulator::Start() {
    if (_updater.IsRunning()) return false;
    // Read anew at each start, which replaces a cap given through SetMaxHeartByTime before.
    _maxHeartByTime = HEART_MAX();
    _updater.Start("HeartSimulator", [this] { SimulateHeart(); });
    SimulateHeart();
    return true;
}

int HeartSimulator::HeartCount() const { return _model->user_attr ? _model->user_attr->heart : 0; }
// Needs user_attr to be there. KnowsLastChange tests the pointer before it comes here, so callers
// ask that first.
const std::string& HeartSimulator::LastChanged() const { return _model->user_attr->heart_last_changed; }

bool HeartSimulator::KnowsLastChange() const {
    return _model->user_attr && !ExtensionMethod::IsNullOrEmpty(LastChanged());
}

int HeartSimulator::GetRemainTimeUntilMax() {
    const int missing = maxHeartByTime() - HeartCount();
    if (missing < 1 || !KnowsLastChange()) return 0;
    // With a cap of 5, 3 hearts, an interval of 1800 and 600 seconds gone, 2 * 1800 - 600 leaves
    // 3000 seconds.
    const double elapsed = (_model->serverTime() - TimeOfChange(LastChanged())).TotalSeconds();
    return int(std::clamp<double>(missing * heartInterval() - elapsed, 0, INT32_MAX));
}

int HeartSimulator::maxHeartByTime() const {
    if (_maxHeartByTime != 0) return _maxHeartByTime;
    return HEART_MAX();
}

double HeartSimulator::heartInterval() {
    float interval = HEART_TIME();
    if (isTodayHeartCard() || isYesterdayHeartCard()) interval *= AskEvents::CardOfHearts().factor;
    // Grow divides by this, so a setting or factor that brings it to 0 or less must not get
    // through.
    return interval > 0 ? interval : HEART_TIME.Usual();
}

bool HeartSimulator::isTodayHeartCard() { return AskEvents::CardOfHearts().isTodays; }

bool HeartSimulator::isYesterdayHeartCard() {
    const CardTime today = CardTime::Today();
    if (_doneHeartCard == today || !AskEvents::CardOfHearts().isYesterdays) return false;
    // The day on which the current heart began to grow decides. Once that is no longer yesterday,
    // the answer stays false for the rest of today.
    const CardTime began = ServerDatas::CardClock::At(ServerTime(_simulatedHeartChangeTime));
    if (began.Date() == today.AddDays(-1)) return true;
    _doneHeartCard = today;
    return false;
}

// Bought hearts show at once. A reply that is on its way may bring another count, so none grows before it is there.
void HeartSimulator::SimulateHeart() {
    // FollowModel comes before the test for a pending reply, so the display follows the model even
    // while growth has to wait.
    if (!KnowsLastChange() || !FollowModel() || ServerRequestManager::Instance().IsWaitingForServerResponse()) return;

    if (_latestServerHeartCount < maxHeartByTime()) {
        if (const double interval = heartInterval(); Elapsed() > interval) Grow(interval);
        else if (Elapsed() < 0) ConfirmFutureChange();
    }
    const bool isFull = _heartCount.Value() >= maxHeartByTime();
    // Both are cut to whole seconds before subtracting: 1800 and 600.7 give 1200.
    const double left = std::trunc(heartInterval()) - std::trunc(Elapsed());
    _nextHeartRemainSeconds.Set(isFull ? 0 : int(std::clamp<double>(left, 0, INT32_MAX)));
}

// False while the interval isn't known: a returning player's card of the day has to be looked at first.
bool HeartSimulator::FollowModel() {
    const int shown = HeartCount() - _fakeValue;
    _heartCount.Set(shown);
    // Nothing is new, so the start of the running interval stays as it is. Hearts still in flight
    // prevent this way out, and the values are taken over at each tick.
    if (LastChanged() == _latestServerHeartChangedTime && shown == _latestServerHeartCount && _fakeValue == 0)
        return true;
    if (!_model->registered && !AskEvents::CardOfHearts().isKnown) return false;
    _latestServerHeartCount = shown;
    _latestServerHeartChangedTime = LastChanged();
    _simulatedHeartChangeTime = TimeOfChange(LastChanged());
    return true;
}

double HeartSimulator::Elapsed() const { return (_model->serverTime() - _simulatedHeartChangeTime).TotalSeconds(); }

// What is left of an interval counts for the next heart.
void HeartSimulator::Grow(double interval) {
    // With 4000 seconds gone and an interval of 1800 this gives 2 hearts and moves the start on by
    // 3600, which leaves 400 seconds. Hearts beyond the cap are cut off.
    const int gained = int(std::min<double>(Elapsed() / interval, maxHeartByTime() - _latestServerHeartCount));
    // Tested before the start time moves, or the seconds of a heart that can't be stored yet would
    // be lost.
    if (!MayWrite()) return;
    _simulatedHeartChangeTime = _simulatedHeartChangeTime.AddSeconds(interval * gained);
    SyncHeart(_latestServerHeartCount + gained, false);
}

// The last change was timed by a clock that was ahead; the next heart counts from there all the same.
void HeartSimulator::ConfirmFutureChange() {
    _simulatedHeartChangeTime = TimeOfChange(LastChanged());
    // The count is the same as before, so without force SyncHeart would drop the call.
    if (MayWrite()) SyncHeart(_latestServerHeartCount, true);
}

void HeartSimulator::SyncHeart(int count, bool force) {
    if (!KnowsLastChange() || (HeartCount() - _fakeValue >= count && !force)) return;
    _isSyncing = true;
    const auto onStored = [this](bool) {  // inside the call
        _isSyncing = false;
        _fakeValue = 0;
        _heartCount.Set(HeartCount());
    };
    const auto since = std::int64_t(std::floor(_simulatedHeartChangeTime.UnixMilliseconds()));
    // The count passed in leaves out hearts still in flight, so they are added back: 3 shown and 2
    // flying store 5.
    Server::Instance().userAttr_heart_sync(onStored, count + _fakeValue, since, false);
}
