#pragma once

#include <string>
#include <string_view>

#include "engine/objects/Object.h"

class Fields;
class Image;
class Label;
class Sprite;

namespace ServerDatas {

// Somebody's membership of a team.
struct TeamUserInfo {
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

    EStatus GetStatus() const;
    bool IsValidMember() const { return GetStatus() == EStatus::team; }
    bool IsLeader() const;
    bool IsMe() const;
    bool IsZarUzuzid() const { return r2_point > 0; }
    int TotalLevel() const { return level + r2_point; }

    // Whoever has left a team waits before joining another, counted from `updated`. Without a date there is no wait.
    static int join_cool_time();  // hours
    bool IsJoinable() const;
    std::string remainTime() const;  // "30:00:00"

    // With pictures of the teams' bundle. Either control may be null.
    Ref<Sprite> GetLevelIcon() const;
    static void SetProfile(const TeamUserInfo& info, Ref<Image> picture, Ref<Label> name);
    static void SetPicture(Ref<Image> picture, std::string_view img_id, const std::string& img_url);  // as in records

    void Describe(Fields& field);
};

// A membership of the player's team: their own, or that of another member.
struct MyTeamUserInfo : TeamUserInfo {
    static std::string ChosenName();  // of the player, in plain text; empty before they have entered a team
    void UpdateHelpCount() { ++help_count; }
};

}  // namespace ServerDatas
