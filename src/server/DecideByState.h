#pragma once

#include <functional>
#include <vector>

#include "server/Batch.h"
#include "server/CallArguments.h"

// The callback of a call that is never sent again by itself, such as joining a team. When its answer is lost, these
// calls fetch the player's state before anybody is told of a failure, and the state decides.
//
//   const auto isIn = [] { return TeamSystemHelper::TeamID() > 0; };
//   server.team_joinTeam(DecideByState({server.team({}, true)}, isIn, tell), ...);
ServerCallback DecideByState(const std::vector<ServerDatas::Batch>& state, std::function<bool()> hasHappened,
                             ServerCallback onDecided);
