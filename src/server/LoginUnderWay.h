#pragma once

#include <string>

#include "engine/SingleValue.h"
#include "storage/Stored.h"

// The title is logging in to the game server. Until that is over the player may still be on another device, and the
// server refuses what this one says in their name.
struct LoginUnderWay {
    static inline SingleValue<bool> isOpen{false};

    // The account as it was before its move to this device, until the server has answered that. Only it knows then
    // where the player is and what they have played there, so no start goes on without it.
    static constexpr DeviceValue<std::string> MOVING{"ACCOUNT_MOVING"};
};
