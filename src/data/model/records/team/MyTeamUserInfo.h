#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A membership of the player's team: his own, or that of another member.
// Not built: the wait before joining anew, the level's icon and showing the profile
struct MyTeamUserInfo {
    enum class EStatus { none = 0, team = 1, waiting = 100 };  // waiting: for the leader's approval

    int user_id = 0, team_id = 0;
    std::string status;             // a number of EStatus
    std::string grade;              // "1" for the leader
    std::string created, updated;   // dates
    std::string nickname, img_url;  // encrypted
    std::string img_id;             // "1": has a picture
    int help_count = 0;
    int level = 0, r2_point = 0;  // stages cleared, and those of the icy night
    std::string chat_restrict;    // may not chat until then; seconds since 1970

    void Describe(Fields& field);

    EStatus GetStatus() const;
    bool IsValidMember() const { return GetStatus() == EStatus::team; }
    bool IsLeader() const;
    bool IsMe() const;
    bool IsZarUzuzid() const { return r2_point > 0; }
    int TotalLevel() const { return level + r2_point; }
    void UpdateHelpCount() { ++help_count; }
};

}  // namespace ServerDatas
