#pragma once

#include <initializer_list>
#include <utility>

// Tells the game server of a state that the board should never have got into, with the stage and the call stack.
// The table "systems" says which builds do so; those of players don't, unless it is changed.
namespace InGameWarning {

void Send(const char* type, std::initializer_list<std::pair<const char*, int>> details);

}  // namespace InGameWarning
