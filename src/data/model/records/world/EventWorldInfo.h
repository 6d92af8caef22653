#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The player's points in the world of an event, and its rewards. These are kept, and no feature reads them.
struct EventWorldInfo {
    std::string user_id, event_id, race_id, point, total_point, created, updated;

    void Describe(Fields& field);
};

struct EventWorldReward {
    std::string id;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
