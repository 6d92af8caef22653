#pragma once

#include <array>
#include <string>

class Fields;

namespace ServerDatas {

// A member's request for hearts, which five others can answer.
struct TeamHelpInfo {
    int user_id = 0, team_id = 0;
    std::string nickname;
    std::string img_url;                            // encrypted
    std::string img_id;                             // "1": has a picture
    double created = 0, updated = 0;                // ms since 1970
    std::string slot1, slot2, slot3, slot4, slot5;  // who has helped: "57:...", their user id first

    std::array<bool, 5> Slots() const;  // which are taken
    bool HasMyHelp() const;
    bool Equals(const TeamHelpInfo& other) const { return created == other.created && updated == other.updated; }

    void Describe(Fields& field);
};

}  // namespace ServerDatas
