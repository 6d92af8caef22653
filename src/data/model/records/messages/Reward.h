#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// Something that the last call has granted.
struct Reward {
    std::string item_ids, reason;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
