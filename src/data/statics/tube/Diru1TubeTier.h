#pragma once

#include <optional>
#include <string>

class Fields;

namespace ServerStatics {

// How many of a group leave their tier when a season of the tube mode ends. Tier 1 is the highest.
struct Diru1TubeTier {
    struct Shares {
        float up = 0, down = 0;  // in percent of the group
    };

    int id = 0;         // the tier
    int tier = 0;       // the game doesn't interpret it
    std::string ratio;  // "20,30": up, then down

    std::optional<Shares> GetShares() const;  // none unless the ratio starts with two numbers
    const char* Nonsense() const { return GetShares() ? nullptr : "ratio"; }

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
