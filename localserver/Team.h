#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Json.h"

namespace Local {

class Call;

// Somebody's place in a team, or that there is none. The row stays after leaving, since the next team has to wait.
struct Member {
    enum EStatus { NONE = 0, IN_TEAM = 1, WAITING = 100 };  // WAITING: for the leader's word

    static Member Of(Call& call, std::string_view userId);
    static std::vector<Member> AllOf(Call& call, int team);  // whoever joined first comes first; also those who wait
    void Save(Call& call) const;
    Json ToJson(Call& call) const;  // as the game reads it

    bool IsIn(int otherTeam) const { return status == IN_TEAM && team == otherTeam; }
    bool IsWaitingFor(int otherTeam) const { return status == WAITING && team == otherTeam; }
    bool MustWait(Call& call) const;  // who has left a team, for some hours
    bool IsNeighbour(Call& call) const;
    std::string ShownName(Call& call) const;
    bool IsBeingDeleted(Call& call) const;
    int Level(Call& call) const;

    std::string userId;
    int team = 0;
    EStatus status = NONE;
    bool isLeader = false;
    std::string nickname, picture;  // an address
    bool showsPicture = false;
    int helpCount = 0, icyPoints = 0;
    std::string created;  // when they joined
    std::string updated;  // of the last change; after leaving a team the wait counts from it
    std::string updatedBeforeAsking;
};

struct Team {
    // Refusals of the team calls. After all but those of something full the game closes the team's home.
    static constexpr int NOT_A_MEMBER = 1000;
    static constexpr int NOT_THE_LEADER = 1001;
    static constexpr int HELP_IS_FULL = 1002;
    static constexpr int IS_FULL = 1003;
    static constexpr int GONE = 1004;

    static std::optional<Team> Find(Call& call, int id);
    static std::vector<Team> All(Call& call);
    static Team OfCaller(Call& call);  // by what is stored; refuses when "team_id" is another
    static Team LedByCaller(Call& call);
    static int Setting(Call& call, std::string_view key, int otherwise);  // of the table "team"

    void Save(Call& call) const;
    Json ToJson(Call& call) const;
    bool HasRoom(Call& call) const;
    int CountMembers(Call& call) const;
    std::string ShownName(Call& call) const;  // a neighbours' team has one in each language

    // These also write the line of the chat. The times are milliseconds.
    void TakeIn(Call& call, Member member, std::int64_t time) const;
    void LetGo(Call& call, Member member, bool isRemoved, std::int64_t time) const;  // passes the lead on
    // From somebody who leaves or whose account is being deleted, if another player is there to take it.
    static void PassLeadOn(Call& call, std::string_view leader);

    // The newest lines; ids and times rise together, whoever writes.
    enum ELine { CHANGE = 1, TYPED = 2, READY_MADE = 3 };
    void WriteLine(Call& call, const Member& member, ELine type, std::string_view content, std::int64_t time) const;

    int id = 0;
    std::string name, intro;  // the intro of a neighbours' team is in both languages
    int emblem = 1, minLevel = 0, helpCount = 0;
    bool isOpen = true, isNeighbours = false;
    std::string created, updated;
};

}  // namespace Local
