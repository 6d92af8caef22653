#pragma once

#include "engine/SingleValue.h"

// The arrival has shown what is due on the map, and now asks the server what is new at the live events. When that takes
// long, the player has the map to themselves meanwhile (WorldMapManager::Co_Initialize).
struct SlowArrival {
    static inline SingleValue<bool> mayOpenMap{false};
};
