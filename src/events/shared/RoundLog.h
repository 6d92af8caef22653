#pragma once

#include <string>

#include "engine/values/Json.h"

namespace EventHelper {

class EventBase;

// Statistics of an event's round, with the event's name and the round's number. With sendingDirect they go out now.
void SendRoundLog(const EventBase& event, const std::string& message, int raceId, const Json& details,
                  bool sendingDirect);

}  // namespace EventHelper
