#pragma once

#include "Setting.h"

// For a test that isn't about the player's age: as in a market that doesn't ask. Holds until the tables are read anew.
inline void SwitchAgeGateOff() { UseSetting("age_gate_enable_market", "ios"); }
