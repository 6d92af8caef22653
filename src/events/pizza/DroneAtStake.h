#pragma once

#include "engine/objects/Object.h"

class Sprite;

// The charged pizza drone that a player loses with a stage.
namespace DroneAtStake {

bool Exists();
Ref<Sprite> Picture();  // by its charge

}  // namespace DroneAtStake
