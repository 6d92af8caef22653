#pragma once

#include <string>

namespace EventHelper {

class EventBase;

// Under which an event asks Invitations whether it may open by itself. Each town has its own introductions.
std::string InvitationOf(const EventBase& event);

}  // namespace EventHelper
