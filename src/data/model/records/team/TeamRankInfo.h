#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A team's place in the ranking of all teams.
struct TeamRankInfo {
    std::string id, name, emblem, member_count, max_count;
    std::string rank;             // from 1
    std::string level, r2_point;  // as in TeamInfo

    int TotalScore() const;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
