#pragma once

#include <string>

// The reward of a mission is shown before its story, or in it, and paid at its end. When the story was cut short before
// that, the reward waits in UnseenRewards.
namespace MissionRewards {

void NoteSeen(const std::string& missionId);  // of the one whose story plays now, or comes next
void Grant(const std::string& missionId, int action, const std::string& items);

}  // namespace MissionRewards
