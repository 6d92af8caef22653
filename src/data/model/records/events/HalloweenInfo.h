#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The player's pumpkins. It is kept, and no feature reads it.
struct HalloweenInfo {
    std::string race_id, user_id, pumpkin, created, updated;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
