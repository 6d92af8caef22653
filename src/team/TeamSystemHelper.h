#pragma once

// The player's team.
// Not built: teams
class TeamSystemHelper {
public:
    static int TeamID() { return 0; }  // 0 without a team
};
