#pragma once

#include "engine/objects/Routine.h"

// The first steps of a start: they connect the game to its device, and note what that tells. When it stays silent, what
// the last start has noted still holds.
namespace DevicePlugins {

Routine Co_Start();  // also the payment service, where the market has one
Routine Co_AskLanguage();

}  // namespace DevicePlugins
