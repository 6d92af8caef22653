#pragma once

#include <array>

#include "events/royale/DiradAdizuz.h"

// What the player saw of the lantern show when they last looked. The popups start from it and show what has changed
// since. A new show begins at nothing.
struct SeenRoyale {
    using Teams = std::array<int, EventHelper::DiradAdizuz::TEAMS>;

    int rank = 0, score = 0;  // the player's own; before they are in a team, the score is that of their own goal
    int teamRank = 0;
    Teams teamRanks{4, 4, 4, 4}, teamScores{};  // in the order of their ids

    static SeenRoyale Of(int raceId);
    void Remember(int raceId) const;
    static void RememberScore(int raceId, int score);
    static void Forget(int raceId);  // the rewards are collected
};
