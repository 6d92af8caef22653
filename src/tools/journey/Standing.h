#pragma once

#include <string>
#include <vector>

// How far the player has come, and what they own.
struct Standing {
    int stage = 0, stars = 0, cash = 0, hearts = 0;
    std::vector<std::string> missions;  // those that are done, sorted
    std::vector<std::string> items;     // "id:count", sorted

    static Standing Now();

    // Hearts are left out: they grow on the device by themselves.
    bool AgreesWith(const Standing& other) const;
    std::string ToText() const;
};
