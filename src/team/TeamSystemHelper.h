#pragma once

// The player's team.
class TeamSystemHelper {
public:
    static int TeamID() { return 0; }  // 0 without a team
};
