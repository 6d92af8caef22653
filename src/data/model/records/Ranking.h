#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A place in the ranking event.
struct Ranking {
    std::string user_id, name, rank, season, point;
    std::string stage;  // the level, a number; "" for who never took part
    std::string final_reward, updated;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
