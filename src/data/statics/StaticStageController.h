#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "data/statics/Stage.h"

// What the tables know of the stages. Worlds 1 and 2 share one road of stages, world 0 is the present one, and 9998 the
// tube mode.
class StaticStageController {
public:
    static std::optional<ServerStatics::StageIntegrated> GetStage(std::string_view id, int world);

    // Whether there is a stage with this id, and whether there is one for the player to go on with.
    static bool IsPlayableStageByEp(std::string_view id, int world);
    static bool HasPlayableStageByEp(int world);
    static std::vector<int> GetPlayableEpisodes(bool playable);  // the worlds with a next stage, or those without
    static bool AllStageCleared() { return GetPlayableEpisodes(true).empty(); }

    static std::optional<int> FindLastStage();  // the number of the last one that is open
    static int GetLastStageByEp(int world);
    static int GetStageCount(int world);  // those of events too
};
