#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "localserver/Rounds.h"

namespace Local {

// The townsfolk whom the game lets play in its races. Nothing is stored about them: their points follow from the
// round, the group and the clock, so every request gives the same answer, and they never fall.
//
// Each bakes some batches in a round, the best 14 and the last one. A batch brings about `worth` points, which is what
// a player has of one cleared stage.
namespace Rivals {

struct Rival {
    int userId;  // 1 to 24
    std::int64_t points = 0;
    std::string updated;  // when they finished the last batch; empty before the first
};

inline constexpr int IN_A_GROUP = 19;
inline constexpr int IN_TOWN = 24;

std::vector<Rival> At(DateTime now, const Round& round, std::int64_t group, double worth, int count = IN_A_GROUP);

}  // namespace Rivals

}  // namespace Local
