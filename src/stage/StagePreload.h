#pragma once

#include "engine/objects/Routine.h"

namespace StagePreload {

// Reads the stage's sheets and the goals' template ahead, so that the popup before a stage opens without a stutter.
Routine Co_LoadIngameResources();

}  // namespace StagePreload
