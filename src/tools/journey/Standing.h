#pragma once

#include <string>
#include <vector>

// How far the player has come, and what they own.
struct Standing {
    std::string player;  // "" while the game knows none
    int town = 0;        // each has missions of its own
    int stage = 0, stars = 0, cash = 0, hearts = 0;
    std::vector<std::string> missions;  // those that are done, sorted
    std::vector<std::string> items;     // "id:count", sorted

    static Standing Now();

    // Hearts are left out: they grow on the device by themselves.
    bool AgreesWith(const Standing& other) const;
    std::string LostSince(const Standing& before) const;  // what no player ever loses: stages and missions
    std::string ToText() const;
};
