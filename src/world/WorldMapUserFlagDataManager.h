#pragma once

#include <string>

// What the player has chosen on the world map.
class WorldMapUserFlagDataManager {
public:
    static WorldMapUserFlagDataManager& Instance() {
        static WorldMapUserFlagDataManager manager;
        return manager;
    }

    std::string WorldMapBGMClipAtGroup() const { return {}; }  // its music; "" when none was chosen
};
