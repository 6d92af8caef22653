#pragma once

#include <functional>
#include <memory>

#include "events/EventBase.h"

namespace EventHelper {

// An event that hands its rewards over by itself, or in places that go with the round. What a round that is over still
// owes is fetched at the next arrival on the map, also when the next one runs by then.
//
//   class Taro : public EventBaseSingleton<Taro, SelfSettlingEvent> { ... };
class SelfSettlingEvent : public EventBase {
public:
    using Row = std::shared_ptr<ServerStatics::PermanentEvent>;
    static Row LastRoundOf(int eventId);  // the one that has ended last, as long as the schedule has it; null for none

    static Routine Co_SettleAll();  // the map runs it ahead of the events' checks
    Routine Co_SettleLastRound();

protected:
    // Sends what still waits for that round, and claims what it owes. Done is who has nothing more to ask for; else the
    // next arrival tries again.
    virtual Routine Co_Settle(Row round, bool* isDone) = 0;
    // What ServerModel has of this event: the round (0 for none), and a copy that puts it back
    virtual int RoundOfRecords() const = 0;
    virtual std::function<void()> KeepRecords() const = 0;
    bool HasOtherRecords(int round) const;  // than this round's: the player has asked for the running one
    bool IsClaimable(const ServerStatics::PermanentEvent& round) const;
};

}  // namespace EventHelper
