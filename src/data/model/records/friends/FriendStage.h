#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// How far a friend has come, by their platform id.
struct FriendStage {
    std::string user_id, current_stage, current_episode;
    std::string star1_cnt, star2_cnt, star3_cnt, star4_cnt, star5_cnt;

    void Describe(Fields& field);
};

// These two are kept, and no feature reads them.
struct FriendScore {
    std::string user_id, score;

    void Describe(Fields& field);
};

struct Gamefriend {
    std::string friend_id;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
