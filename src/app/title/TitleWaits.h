#pragma once

#include <string>

#include "engine/objects/Routine.h"

// What the steps of the title wait for.
namespace TitleWaits {

// These end when the player has closed the popup.
Routine Co_Alert(std::string text, bool isLoadingLayer = false, std::string title = {});
Routine Co_NetworkUnavailable(bool hasCross = true);

Until Forever();  // for a step that only the end of the scene or of the program ends

}  // namespace TitleWaits
