#pragma once

#include "core/GameConfig.h"

// Worlds come and go with their downloads, and a device has the player's buildings, skins and characters of one of
// them.
namespace GameConfig {

std::string MapGroupOf(EWorldInfo world);  // of its map in the table data_url; "" for a world without one

void ReturnTo(EWorldInfo world, EWorldInfo previous);  // at once; the server hears of it with the next upload

// A start without the server has to stay in the world whose records are there: a ride that a kill has cut short leaves
// the player in the next one. What they changed there would take the place of the real records.
void NotePulledWorld();      // the records of the present one have just come
bool HasPulledWorld();       // they are of the present one
void ReturnToPulledWorld();  // unless its map has gone

}  // namespace GameConfig
