#pragma once

#include <string>
#include <vector>

#include "localserver/Neighbour.h"

namespace Local {

class Call;

// Two players are friends when each has named the other, and keeps a record of them in "friend_set", under their player
// id. Neighbours needn't.
namespace Friends {

bool AreFriends(Call& call, const Player& other);  // the caller and that player

std::vector<Neighbour> NeighboursOf(Call& call);  // those who are the caller's friends

}  // namespace Friends

}  // namespace Local
