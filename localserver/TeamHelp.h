#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "localserver/Team.h"

namespace Local {

// A member's request for hearts, which five others can answer. Each has one at a time; a full one stays, since the game
// takes it off the screen only when it sees it full.
struct TeamHelp {
    static std::optional<TeamHelp> Find(Call& call, int team, const std::string& asker);
    static std::vector<TeamHelp> AllOf(Call& call, int team);
    static std::int64_t LastAsked(Call& call, const std::string& asker);  // in any team; 0 for never
    static void Ask(Call& call, const Team& team, const std::string& asker, std::int64_t time);

    bool IsFull() const { return !slots.back().empty(); }
    bool IsFrom(const std::string& helper) const;

    // Takes the next slot, counts the help, and sends the heart when the asker is a player.
    void Give(Call& call, Team team, Member helper, std::int64_t time);

    int team = 0;
    std::string asker;
    std::int64_t created = 0, updated = 0;  // milliseconds
    std::array<std::string, 5> slots;       // "USERID:ms"
};

}  // namespace Local
