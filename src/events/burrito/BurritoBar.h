#pragma once

#include <algorithm>

// How wide the bar of a team's burrito is drawn. It looks full only at the goal, and the first point can be seen.
struct BurritoBar {
    float full, almostFull, smallest;

    constexpr float WidthAt(int points, int goal) const {
        if (points >= goal) return full;
        return points <= 0 ? 0 : std::clamp(full * float(points) / float(goal), smallest, almostFull);
    }
};
