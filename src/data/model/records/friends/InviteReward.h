#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// What inviting friends has brought. These are kept, and no feature reads them.
struct InviteReward {
    std::string id, invite_count, item_ids;

    void Describe(Fields& field);
};

struct InviteRewardId {
    std::string id;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
