#pragma once

#include <string>

#include "engine/values/EnumNames.h"

// How a flag comes together again that the player has changed on two devices, before either had heard of the other.
// It says so where it is declared (PlayerFlag.h). The device that they come back to goes by it (OfflineMove.cpp).
enum class ETogether {
    LATER,    // the later writing holds
    DAY,      // of a OnceADay: the later day holds, and how often it has come on that day is added up
    POINTS,   // "30", or "7_30" in a round: all that was won and taken on both
    LIST,     // "a,b": all that was added and removed on both
    BAR_LIST  // "a|b"
};
constexpr EnumNames NamesOf(ETogether) { return MembersOf<ETogether>(); }

struct FlagVersions {
    std::string before, here, there;  // what both had at first, and what they made of it; "" for no flag
    bool isHereLater = true;

    std::string Together(const std::string& key, ETogether how) const;
    bool IsTakenTwice(ETogether how) const;  // the same points, or part of a list, have left from here and from there

    // Where one device is in a later round already, that one's points hold. What the other has added to its own:
    struct RoundPoints {
        int round = 0, points = 0;
    };
    RoundPoints LeftBehind(ETogether how) const;
};
