#pragma once

#include <string>

namespace Local {

class Call;
struct Neighbour;

// The hearts that go to and fro between the caller and the neighbours who are his friends.
namespace NeighbourlyHearts {

void Ask(Call& call, const Neighbour& neighbour);    // he sends one after his minutes
void Thank(Call& call, const Neighbour& neighbour);  // one of them returns one after some hours, once a day
void BringDaily(Call& call);                         // to who looks into his inbox for the first time in a day

}  // namespace NeighbourlyHearts

}  // namespace Local
