#pragma once

#include <string>

#include "engine/SingleValue.h"
#include "engine/files/Files.h"
#include "storage/Stored.h"

// The title is logging in to the game server. Until that is over the player may still be on another device, and the
// server refuses what this one says in their name.
struct LoginUnderWay {
    static inline SingleValue<bool> isOpen{false};

    // The file with a player's account as it was before its move to this device, until the server has answered that.
    // Only it knows then where they are and what they have played there, so no start of theirs goes on without it.
    // Somebody else may play here before they come back, and sign out, which empties the preferences.
    static std::string MoveOf(const std::string& player) {
        const std::string file = Files::SaveFolder() + "/" + Files::SafeName("ACCOUNT_MOVING" + player);
        constexpr DeviceValue<std::string> OF_LAST_VERSION{"ACCOUNT_MOVING"};  // which had one for whoever plays here
        if (!player.empty() && OF_LAST_VERSION.Has() && Files::Write(file, OF_LAST_VERSION.Get()))
            OF_LAST_VERSION.Forget();
        return file;
    }
};
