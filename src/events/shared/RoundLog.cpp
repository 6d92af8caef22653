/*
 * Sends one LOGS_STATS entry whose data holds the event's name, the round's number as text and, on
 * the same level, the members of details, which should therefore avoid the names event and
 * race_id.
 */
#include "events/shared/RoundLog.h"

#include "engine/values/Text.h"
#include "events/EventBase.h"
#include "server/ServerLog.h"

namespace EventHelper {

void SendRoundLog(const EventBase& event, const std::string& message, int raceId, const Json& details,
                  bool sendingDirect) {
    Json data = Json::Object()
                    .Set("event", NamesOf(PermanentEventExtension::EEventId()).NameOf(event.EventId()))
                    .Set("race_id", Text::From(raceId));
    for (const auto& [name, value] : details.Members()) data.Set(name, value);
    ServerLog::SendLog(EServerMethod::LOGS_STATS, message, data, sendingDirect);
}

}  // namespace EventHelper
