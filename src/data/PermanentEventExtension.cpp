/*
 * Picks the rows of the event schedule that match an event or subevent and pass the row's own
 * checks of time. The schedule is handed in by the caller, and the rows come back as shared
 * pointers.
 */
#include "data/PermanentEventExtension.h"

#include "data/statics/RowFilter.h"
#include "data/statics/events/PermanentEvent.h"

namespace PermanentEventExtension {

using ServerStatics::PermanentEvent;

// The bounds are the lowest and the highest number, -1 and 736, not the first and last lines of
// the enum. A member beyond them needs new bounds here.
EnumNames NamesOf(EEventId) { return MembersBetween<NONE, TEAM_BURRITO>(); }

Runs GetEnableList(const Schedule& schedule, int eventId, int endHourOffset) {
    return RowFilter::Where(
        schedule, [&](const PermanentEvent& run) { return run.event_id == eventId && run.IsEnabled(endHourOffset); });
}

Runs GetEnableListForUI(const Schedule& schedule, int eventId) {
    return RowFilter::Where(schedule,
                            [&](const PermanentEvent& run) { return run.event_id == eventId && run.IsUIEnabled(); });
}

// The start must still be ahead while the checks of date and week pass already, so a run leaves
// this list once its start is reached.
Runs GetCandidateList(const Schedule& schedule, int eventId) {
    return RowFilter::Where(schedule, [&](const PermanentEvent& run) {
        return run.event_id == eventId && run.serverTimeLocalOrGmt() < run.start() && run.CheckEnabledDate(0) &&
               run.CheckWeek();
    });
}

Runs GetEnableListBySubEventId(const Schedule& schedule, int subeventId) {
    return RowFilter::Where(
        schedule, [&](const PermanentEvent& run) { return run.subevent_id == subeventId && run.IsEnabled(); });
}

// The first row in the schedule's order gives the name, whether or not it is open.
std::string GetEventName(const Schedule& schedule, int eventId) {
    const auto first = RowFilter::First(schedule, [&](const PermanentEvent& run) { return run.event_id == eventId; });
    return first ? first->event_name : "EVENT";
}

}  // namespace PermanentEventExtension
