#pragma once

#include <optional>
#include <string_view>
#include <utility>
#include <vector>

// When an event drops its blocks onto the board of a stage, and what they hit. A setting has it as JSON:
//
//   {"active_turn": {"remain_turn_base": "10:2,5:3", "used_turn_base": "3:1"}, "range": "999:0,0:999"}
//
// Two blocks when ten turns are left, three at five, and one after three moves. Each clears its column and its row.
struct EventBlockPlan {
    using RangeData = std::vector<std::pair<int, int>>;  // rows and columns away; 999 is a whole line
    struct Drop {
        int remainTurn, count;
    };

    std::vector<Drop> drops;         // in the order of play
    std::optional<RangeData> range;  // none: the usual one

    // None for a text without turns. The stage begins with so many.
    static std::optional<EventBlockPlan> Read(std::string_view setting, int turnCount);

    bool HasDropAt(int remainTurn) const;
};
