#pragma once

#include <string>

namespace Local {

class Call;
struct Member;
struct Neighbour;
struct Team;

// What the neighbours do in the teams of players, after a while.
namespace TeamNeighbours {

void Introduce(Member& member, const Neighbour& neighbour);  // name and picture

void GreetDaily(Call& call, const Team& team);                        // to whoever opens the team's chat
void Answer(Call& call, const Team& team, const std::string& macro);  // a line; `macro` is empty for a typed one
void Help(Call& call, const Team& team);                              // the caller, who has asked
void ConsiderRequest(Call& call, const Team& team, const Member& applicant);  // to a neighbours' closed team
void JoinLater(Call& call, const Team& team);                                 // which has just been founded

}  // namespace TeamNeighbours

}  // namespace Local
