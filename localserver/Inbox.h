#pragma once

#include <cstdint>
#include <string>

#include "engine/values/Json.h"

namespace Local {

class Call;

// The messages that wait for a player. Accepting one grants its "item_ids" and takes it away.
namespace Inbox {

enum EKind {  // values of "m_type"
    HEART = 1,
    HEART_REQUEST = 2,
    ROUND_OVER = 51,  // what a live event still owed
    WELCOME = 57,
    WELCOME_BACK = 60,
    ROYALE_HEART = 3000,
    TEAM_REJECTED = 4001,
    TEAM_REMOVED = 4002,
    TEAM_HELP = 4003,
    COUPON = 23001,
};

// To the caller, and into the reply. The message needs an "m_type"; it gets its id and time here.
void Deliver(Call& call, Json message);

// To any player, who finds it at the next look.
void Send(Call& call, const std::string& receiver, Json message, std::int64_t time);

}  // namespace Inbox

}  // namespace Local
