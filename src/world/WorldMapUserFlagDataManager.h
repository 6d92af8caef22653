#pragma once

#include <string>

#include "engine/Single.h"

// What the player has chosen on the world map.
// Not built: the world map
class WorldMapUserFlagDataManager {
public:
    static WorldMapUserFlagDataManager& Instance() { return Single<WorldMapUserFlagDataManager>(); }

    std::string WorldMapBGMClipAtGroup() const { return {}; }  // its music; "" when none was chosen
};
