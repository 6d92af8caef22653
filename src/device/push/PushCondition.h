#pragma once

#include <string_view>

// Decides whether a notification of the server's table is for this player:
//
//   statics.StageId() >= 10 and not statics.CheckCompleteMission("AREA01_INTRO")
//
// It reads like a story script but is never run as one. It knows numbers, quoted texts, true, false, nil, brackets,
// `or and not == ~= < <= > >= + - * / % ^`, and the ScriptQuery functions with plain values as their arguments.
namespace PushCondition {

// True unless the value is false or nil. What can't be read or worked out is false, with a warning.
bool Holds(std::string_view condition);

}  // namespace PushCondition
