#pragma once

#include <string>

#include "engine/SingleValue.h"
#include "storage/Stored.h"

// The title is logging in to the game server. Until that is over the player may still be on another device, and the
// server refuses what this one says in their name.
struct LoginUnderWay {
    static inline SingleValue<bool> isOpen{false};

    // The player's account as it was before its move to this device, until the server has answered that. Only it knows
    // then where they are and what they have played there, so no start of theirs goes on without it. Somebody else may
    // play here before they come back, so each player has their own.
    static auto MoveOf(const std::string& player) {
        constexpr DeviceValue<std::string> MOVE{"ACCOUNT_MOVING{0}"};
        const auto own = MOVE.Of(player), ofLastVersion = MOVE.Of("");  // which had one for whoever plays here
        if (!player.empty() && ofLastVersion.Has()) {
            own.Set(ofLastVersion.Get());
            ofLastVersion.Forget();
        }
        return own;
    }
};
