#pragma once

#include "core/GameConfig.h"

// Worlds come and go with their downloads.
namespace GameConfig {

std::string MapGroupOf(EWorldInfo world);  // of its map in the table data_url; "" for a world without one
void ReturnToNormalWorld();                // at once; the server hears of it with the next upload

}  // namespace GameConfig
