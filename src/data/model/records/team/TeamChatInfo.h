#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A line of the team chat.
struct TeamChatInfo {
    std::string id;  // a 64-bit number
    int user_id = 0, team_id = 0;
    std::string nickname;
    std::string img_url;  // encrypted
    std::string img_id;   // "1": has a picture
    std::string type;     // "1" a change of membership, "2" typed, "3" ready-made
    std::string content;  // by type: "1" joined, "2" left, "3" removed; the text; the id of a TeamChatMacro
    double created = 0;   // ms since 1970

    bool Equals(const TeamChatInfo& other) const { return created == other.created; }

    void Describe(Fields& field);
};

}  // namespace ServerDatas
