#pragma once

#include <string>

// Not built: their other members, and reading them from replies
namespace ServerDatas {

// A player's entry in a tube race.
struct TubeInfo {
    std::string race_id;
};

// The player's own state in the tube mode.
struct TubeUserInfo {
    std::string game_key;  // of the run that is under way
    bool is_tutorial_complete = false;
};

}  // namespace ServerDatas
