#include "events/shared/SelfSettlingEvent.h"

#include "core/platform/NetworkHelper.h"
#include "data/model/BeforeAnswer.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/EventHelper.h"
#include "storage/Stored.h"

namespace EventHelper {

auto SelfSettlingEvent::LastRoundOf(int eventId) -> Row {
    Row last;
    for (const auto& [id, round] : Statics::Instance().permanent_event)
        if (round->event_id == eventId && round->GetLeftTime() < TimeSpan() &&
            (!last || last->end_date < round->end_date))
            last = round;
    return last;
}

Routine SelfSettlingEvent::Co_SettleAll() {
    const std::vector<EventBase*> events = EventInstances();
    for (EventBase* event : events)
        if (const auto one = dynamic_cast<SelfSettlingEvent*>(event)) co_await one->Co_SettleLastRound();
}

// Each device asks by itself, since the last points may have waited there.
static constexpr RoundValue<bool> SETTLED{"SETTLED_ROUND_{0}"};

Routine SelfSettlingEvent::Co_SettleLastRound() {
    const Row round = LastRoundOf(EventId());
    if (!round || !NetworkHelper::IsOnline() || ServerModel::Instance().currentStage() < HurdleLevel()) co_return;
    const auto settled = SETTLED.In(RoundOf(round->subevent_id));
    if (settled.Get()) co_return;
    // The answers about the last round take the place of what is known of the running one. That comes back as it was
    // just before: the player may have asked for it meanwhile.
    std::function<void()> putBack = KeepRecords();
    const int last = round->subevent_id;
    const BeforeAnswer look([&] {
        if (HasOtherRecords(last)) putBack = KeepRecords();
    });
    bool isDone = false;
    co_await Co_Settle(round, &isDone);
    if (IsActive() && !HasOtherRecords(last)) putBack();
    if (isDone) settled.Set(true);
}

bool SelfSettlingEvent::HasOtherRecords(int round) const {
    const int known = RoundOfRecords();
    return known != 0 && known != round;
}

bool SelfSettlingEvent::IsClaimable(const ServerStatics::PermanentEvent& round) const {
    return round.IsEnabled(RewardTime());
}

}  // namespace EventHelper
