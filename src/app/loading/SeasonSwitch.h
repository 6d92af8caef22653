#pragma once

#include "app/LoadingManager.h"

// Replaces the world map with that of another world, step by step behind the loading screen, and then opens it.
namespace SeasonSwitch {

Routine Co_Initialize(LoadingManager::ESceneType destination);

// Cuts the tables of missions and buildings down to the present world. In an event's world the missions stay those of
// the world to come back to.
void ResyncStatics();

}  // namespace SeasonSwitch
