#pragma once

#include "engine/SingleValue.h"

// The title is logging in to the game server. Until that is over the player may still be on another device, and the
// server refuses what this one says in their name.
struct LoginUnderWay {
    static inline SingleValue<bool> isOpen{false};
};
