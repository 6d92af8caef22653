#pragma once

#include <string>

// What a stage gives beside its star when it is cleared, by the table stage_reward: coins each time, and boosters at
// some. The boosters wait in UnseenRewards until the celebration has shown them.
namespace StageGifts {

inline constexpr const char* SOURCE = "stage";

int Coins(int stage);
std::string Boosters(int stage);

}  // namespace StageGifts
