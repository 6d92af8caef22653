#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A step on the track of an event in which skins are collected.
struct SkinCollectReward {
    int id = 0;
    int event_id = 0;      // as in the schedule
    std::string index;     // ordered by the number after its "_"; the last step has "final" in it
    int total_point = 0;   // needed for it
    std::string item_ids;  // without a ":" it is the id of a WorldStructureSkinV2
    std::string cam_pos;   // where the camera looks when that skin is put up

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
