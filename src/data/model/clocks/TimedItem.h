#pragma once

#include <memory>

#include "engine/objects/Object.h"
#include "engine/values/DateTime.h"

class ServerModel;

namespace ServerDatas {
struct Item;
}
namespace ServerStatics {
struct PermanentEvent;
}

// One group of items that run for a time: until when the player has it. Some groups are also given to everybody while
// a live event is open; the game server is asked for that gift here.
class TimedItem : public Object {
public:
    TimedItem(ServerModel& model, int groupKey, int eventId) : _model(model), _groupKey(groupKey), _eventId(eventId) {}

    // Gives the run of its event that is open longest, or null.
    std::shared_ptr<ServerStatics::PermanentEvent> Update();

    TimeSpan LeftTime() const;  // as of the last Update; below 0 when it is over

    // Nothing adds up to more than two days: a longer time comes from a wrong clock, and doesn't count.
    static constexpr TimeSpan LONGEST{48, 0, 0};
    static bool IsRunning(TimeSpan left) { return left > TimeSpan() && left <= LONGEST; }

private:
    static constexpr double RETRY_PAUSE = 60;  // seconds after a refusal; displays ask for the time all the while

    void TakeGift(const ServerStatics::PermanentEvent& run, const std::shared_ptr<ServerDatas::Item>& latest,
                  double lastGift);
    void AskForGift(int runId, double eventEnd, std::shared_ptr<ServerDatas::Item> latest);

    ServerModel& _model;
    int _groupKey, _eventId;
    DateTime _expiredTime;
    double _askedEventEnd = 0;  // ms since 1970; of the run whose gift was asked for
    double _pausedUntil = 0;    // Time::real
};
