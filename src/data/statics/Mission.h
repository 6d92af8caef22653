#pragma once

// Not built: the table of missions
namespace ServerStatics {

// A mission of the world map.
struct Mission {
    static int GetCurrentEpisodeId() { return 1; }  // that of the player's missions
};

}  // namespace ServerStatics
