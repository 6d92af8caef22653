#pragma once

#include <memory>

#include "data/Clocks.h"

namespace ServerStatics {
struct PermanentEvent;
}

// An offer that is on sale while the schedule has a round for it. It ends by the clock of that round, which may be the
// player's or the server's.
class ScheduledOffer {
public:
    virtual ~ScheduledOffer() = default;

    virtual bool Init() = 0;  // looks for one that this player can have; false when there is none now
    virtual bool HasRunningOffer() const = 0;

    RoundTime EndTime() const { return _endTime; }
    RoundTime ServerTimeLocalOrGmt() const;
    double GetRemainTime() const { return (_endTime - ServerTimeLocalOrGmt()).TotalSeconds(); }

protected:
    void SetRound(std::shared_ptr<ServerStatics::PermanentEvent> round);

private:
    std::shared_ptr<ServerStatics::PermanentEvent> _events;
    RoundTime _endTime;
};
