#pragma once

#include <string>

namespace Local {

class Call;
struct Neighbour;

// The hearts that go to and fro between the caller and those neighbours who are friends.
namespace NeighbourlyHearts {

void Ask(Call& call, const Neighbour& neighbour);    // who sends one after some minutes
void Thank(Call& call, const Neighbour& neighbour);  // one of them returns one after some hours, once a day
void BringDaily(Call& call);                         // to whoever looks into the inbox for the first time in a day

}  // namespace NeighbourlyHearts

}  // namespace Local
