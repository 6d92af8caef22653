#pragma once

#include <memory>
#include <string>

class Fields;

namespace ServerStatics {

// The badge for a band of places in the ranking event.
struct RankingFinalReward {
    int id = 0;
    std::string frame_enable_name, frame_disable_name, bg_enable_name, bg_disable_name;  // sprites
    int spine_skin_id = 0;
    int limit = 0;  // the last place that gets it
    std::string item_ids;

    // The narrowest band that holds the place, else the widest. Null only while the table is empty.
    static std::shared_ptr<RankingFinalReward> GetByRank(int rank);

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
