#pragma once

#include "app/LoadingManager.h"

// Replaces the world map with that of another world, step by step behind the loading screen, and then opens it.
namespace SeasonSwitch {

Routine Co_Initialize(LoadingManager::ESceneType destination);

}
