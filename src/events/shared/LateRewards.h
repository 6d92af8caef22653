#pragma once

#include <string>
#include <string_view>

#include "engine/objects/Routine.h"

// Rewards that the server has paid and the player hasn't seen: the answer was lost, or the popup had gone. Whoever
// hears of a payment adds it here, and takes it back as soon as somebody shows it. The next arrival on the map shows
// the rest, each once. They wait in a flag of the player, so a new start forgets none.
namespace LateRewards {

void Add(const std::string& key, const std::string& itemIds);        // "punch/7", "1:0:100,3:3001:1"; nothing for ""
void AddBeside(const std::string& key, const std::string& itemIds);  // earlier ones may still wait under that key
std::string Take(const std::string& key);                            // "" when none waits under that key
Routine Co_Show();

// Those that the last reply has paid for that reason, as item ids.
std::string PaidFor(std::string_view reason);

}  // namespace LateRewards
