#pragma once

#include <string>

class Fields;

namespace ServerDatas {

struct Episode {
    std::string friends, invite_count, modified, complete, unlock_start_tm, unlock_method, complete_tm;

    void Describe(Fields& field);
};

// How far the player has come in a world of the map, by the world's number.
struct EpisodeHvn {
    std::string id;
    std::string area;           // the present one, a number
    bool isUnreported = false;  // the device has set it, and the server hasn't answered yet

    void Describe(Fields& field);
};

}  // namespace ServerDatas
