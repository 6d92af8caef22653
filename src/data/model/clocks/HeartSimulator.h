#pragma once

#include <string>

#include "core/listeners/Observable.h"
#include "data/model/clocks/SecondTicker.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/statics/Setting.h"

class ServerModel;

inline constexpr Setting HEART_MAX{"heart_max", 5};         // hearts that grow back by themselves
inline constexpr Setting HEART_TIME{"heart_time", 1800.f};  // seconds until a heart has grown

// The player's hearts. Below a cap one comes back in each interval of the server's clock, counted from the last
// change. They grow only here: the game server hears of them through the offline log.
class HeartSimulator {
public:
    explicit HeartSimulator(ServerModel& model) { Init(model); }
    void Init(ServerModel& model);  // displays have to subscribe again

    bool Start();  // SimulateHeart now and every second; false when it runs already
    void Stop() { _updater.Stop(); }

    int HeartCount() const;  // that the player has; displays show the observable instead
    const Observable<int>& heartCountObserable() const { return _heartCount; }
    const Observable<int>& nextHeartRemainSecondsObserable() const { return _nextHeartRemainSeconds; }  // 0 at the cap
    int GetRemainTimeUntilMax();                                                                        // seconds

    int maxHeartByTime() const;  // the cap; gifts and purchases go beyond it
    bool IsFull() const { return HeartCount() >= maxHeartByTime(); }
    void SetMaxHeartByTime(int cap) { _maxHeartByTime = cap; }
    double heartInterval();  // seconds; the card of the day may shorten it
    static bool isTodayHeartCard();
    bool isYesterdayHeartCard();  // it still holds for a heart that began to grow yesterday

    // So many hearts that the player has are not shown yet: they are still flying to the display.
    void SetFakeValue(int count) { _fakeValue = count; }

    void SimulateHeart();
    void SyncHeart(int count, bool force);  // stores a shown count; without force only a higher one

private:
    const std::string& LastChanged() const;  // ms since 1970
    bool KnowsLastChange() const;
    bool FollowModel();
    double Elapsed() const;
    void Grow(double interval);
    void ConfirmFutureChange();
    bool MayWrite() const { return !_isSyncing && !IsFull(); }

    ServerModel* _model = nullptr;
    SecondTicker _updater;
    Observable<int> _heartCount, _nextHeartRemainSeconds;
    int _maxHeartByTime = 0;  // 0 until it is read from the tables
    int _fakeValue = 0;

    int _latestServerHeartCount = 0;            // the shown count from which hearts grow
    std::string _latestServerHeartChangedTime;  // as it was taken over
    DateTime _simulatedHeartChangeTime;         // since when the next heart grows
    bool _isSyncing = false;
    ServerDatas::CardTime _doneHeartCard;  // the day on which yesterday's card has stopped holding
};
