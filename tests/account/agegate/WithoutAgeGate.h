#pragma once

#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"

// For a test that isn't about the player's age: as in a market that doesn't ask. Holds until the tables are read anew.
inline void SwitchAgeGateOff() {
    const ServerStatics::Systems row{ESystem::AGE_GATE_ENABLE_MARKET, "ios"};
    Statics::Instance().systems.Set(row.key, std::make_shared<ServerStatics::Systems>(row));
}
