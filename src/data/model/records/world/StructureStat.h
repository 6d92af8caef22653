#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// What the story has done to a structure. One without a record is as its row in the table says.
struct StructureStat {
    std::string id, current_skin, status, tm;
    bool enable = false;  // it stands on the map
    std::string world_id;
    std::string animation;  // played in place of the row's

    void Describe(Fields& field);
};

}  // namespace ServerDatas
