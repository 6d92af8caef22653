#pragma once

#include <string_view>

#include "engine/values/TimeSpan.h"

namespace ServerStatics {
struct Mission;
}

// What it costs in cash not to wait for a mission that takes time. The price falls while the time runs, in as many even
// steps as the setting "mission_time_division" says.
namespace FinishNowPrice {

int Full(const ServerStatics::Mission& mission);  // 0 when its row names none
int At(const ServerStatics::Mission& mission, TimeSpan remaining);

// The price that is charged when the mission has been played; 0 when the player doesn't buy.
void Agree(std::string_view missionId, int price);

}  // namespace FinishNowPrice
