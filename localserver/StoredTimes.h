#pragma once

namespace Local {

class Call;
class Player;

// The times that the server keeps about a player and compares with the present. The machine's clock may have been ahead
// when one was noted, and set right since. What lies further ahead than it can have been set counts as set just now,
// and is written back so: else hearts, friends or a team would wait for that day.
//
// Whoever keeps a time that something waits for enters it in StoredTimes.cpp. The game has a list of its own, in
// src/data/model/StoredTimes.cpp.
namespace StoredTimes {

void Correct(const Call& call, const Player& player);  // ahead of each of their calls

}  // namespace StoredTimes

}  // namespace Local
