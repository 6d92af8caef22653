#pragma once

#include <string>
#include <vector>

#include "localserver/Neighbour.h"

namespace Local {

class Call;

// Friendships hold on both sides. Each keeps a record of the other in "friend_set", under their player id.
namespace Friends {

bool AreFriends(Call& call, const Player& other);  // the caller and that player

std::vector<Neighbour> NeighboursOf(Call& call);  // those who are the caller's friends

}  // namespace Friends

}  // namespace Local
