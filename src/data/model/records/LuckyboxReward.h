/*
 * Three plain records of texts, each with an id and a Describe that names its fields to a visitor.
 */
#pragma once

#include <string>

class Fields;

namespace ServerDatas {

struct LuckyboxReward {
    std::string id, item_ids;

    void Describe(Fields& field);
};

struct TreasureReward {
    std::string id, item_ids;

    void Describe(Fields& field);
};

struct TreasureRewardStatus {
    std::string id, tm;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
