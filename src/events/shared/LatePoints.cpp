#include "events/shared/LatePoints.h"

#include <algorithm>
#include <vector>

#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/EventHelper.h"
#include "events/shared/StagePoints.h"
#include "server/Server.h"

using EventHelper::EventBase;

static bool IsOpen(const EventBase& event, int round) {
    return std::ranges::count(event.PreCheckedEvents, round, &ServerStatics::PermanentEvent::subevent_id) > 0;
}

// A flag reads "7_30": the value 30 of round 7. That of the round before has a second one.
static std::vector<int> ClosedRounds(const EventBase& event) {
    std::vector<int> rounds;
    for (const std::string& key : {event.PermanentKey(), event.BackupKey()})
        for (const char* place : {"", "_LAST"}) {
            const std::string text = UserFlagExtension::GetText(key + place);
            const int round = ExtensionMethod::IntValue(text.substr(0, text.find('_')));
            if (round > 0 && !IsOpen(event, round) && std::ranges::count(rounds, round) == 0) rounds.push_back(round);
        }
    return rounds;
}

// The Night Shift keeps its last level instead.
void LatePoints::AddLevel(Json& calls) {
    const std::string level = UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP.Get();
    const int season = ExtensionMethod::IntValue(level.substr(0, level.find('_')));
    const EventBase* event = EventHelper::GetEventBaseByEventId(PermanentEventExtension::HIGH_LEVEL);
    if (season > 0 && event && !IsOpen(*event, season)) Server::Instance().ranking_check_backup(calls, season);
}

void LatePoints::Send() {
    if (!NetworkHelper::IsOnline()) return;
    Json late = Json::Array();
    for (EventBase* event : EventHelper::EventInstances())
        for (const int round : ClosedRounds(*event)) {
            Json calls = Json::Array();
            event->AddLateCalls(calls, round);
            for (const Json call : calls.Items())
                if (StagePoints::AreIn(Json::Array().Add(call))) late.Add(call);
        }
    AddLevel(late);
    if (late.Count() > 0) StagePoints::Send({}, late);
}
