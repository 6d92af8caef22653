#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A step on the track of the Valentine event.
struct Valentine {
    int id = 0;
    std::string index;     // ordered by the number after its "_"; the last step has "final" in it
    int race_id = 0;       // the subevent_id of its round
    int price = 0;         // the points needed for it
    std::string item_ids;  // without a ":" it is the id of a WorldStructureSkinV2
    std::string cam_pos;   // where the camera looks when that skin is put up

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
