#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A friend's place in the ranking of the highest stages.
struct FriendRanking {
    std::string user_id;
    int rank = 0;  // 0 or less for none

    void Describe(Fields& field);
};

// A friend's place in the ranking of the team royale.
struct RoyaleFriendRanking {
    std::string user_id;
    int rank = 0;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
