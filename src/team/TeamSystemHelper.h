#pragma once

// The player's team.
// Not built: teams
class TeamSystemHelper {
public:
    static bool IsValidMember() { return false; }
    static int TeamID() { return 0; }  // 0 without a team
};
