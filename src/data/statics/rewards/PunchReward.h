#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// The prize for a place in the punch competition.
struct PunchReward {
    int id = 0, rank = 0;
    std::string item_ids;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
