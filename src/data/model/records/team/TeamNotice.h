#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// What is new in the player's team.
struct TeamNotice {
    std::string team_notice_join, team_notice_heart;

    bool CheckNewIconJoin() const { return team_notice_join == "1"; }    // somebody wants to join
    bool CheckNewIconHeart() const { return team_notice_heart == "1"; }  // somebody asks for hearts

    void Describe(Fields& field);
};

}  // namespace ServerDatas
