#pragma once

#include "engine/values/Json.h"

namespace Local {

class Call;

// The messages that wait for a player. Accepting one grants its "item_ids" and takes it away.
namespace Inbox {

// To the caller, and into the reply. The message needs an "m_type"; it gets its id and time here.
void Deliver(Call& call, Json message);

}  // namespace Inbox

}  // namespace Local
