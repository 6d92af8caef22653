#pragma once

#include "engine/values/Parameters.h"

// A parameter of popups, and of each page of a popup with several: a std::function<void()> that runs once it has
// opened. Whoever never sees it doesn't get that far.
inline constexpr const char* ON_OPENED = "ON_OPENED";

// A parameter of popups behind which another page opens as soon as they have closed: the map stays dark until then.
inline constexpr const char* LEADS_ON = "LEADS_ON";

void TellOpened(Parameters page);  // for popups
