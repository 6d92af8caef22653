#pragma once

#include <memory>
#include <string>

#include "engine/values/TimeSpan.h"

namespace ServerStatics {
struct PermanentEvent;
}

// The rounds of live events and sales that an exhibit needs, whatever the day.
namespace Schedule {

// One that began yesterday.
std::shared_ptr<ServerStatics::PermanentEvent> Open(int event, int round = 7, TimeSpan left = TimeSpan::FromHours(53));
void Close(int event);  // else its bookmark or its popup would come into the pictures of others

// The game's own rows of a table that goes by rounds. The gallery's server has no rounds, and so none of them.
void ReadRows(const std::string& table, int round = 7);

}  // namespace Schedule
