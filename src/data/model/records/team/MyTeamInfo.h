#pragma once

#include <string>

// Not built: its other members, and reading it from replies
namespace ServerDatas {

// The team that the player is in.
struct MyTeamInfo {
    std::string emblem;  // a number
};

}  // namespace ServerDatas
