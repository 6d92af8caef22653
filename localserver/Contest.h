#pragma once

#include <functional>
#include <string>

#include "localserver/Scores.h"
#include "localserver/Settlement.h"

namespace Local {

// An event that ranks the player in a group, by what they collect. This is what its calls have in common:
//
//   const Contest PUNCH{.rounds = {18}, .entry = "punch_info", .points = "score", ...};
//   const Feature CALLS{{{"punch", PUNCH.Entry()}, {"punch/addscore", PUNCH.Count("score")}, ...}};
//   const Settlement LETTER{PUNCH.rounds, "punch/reward", "POPUP_PUNCH_TITLE", PUNCH.PayByLetter()};
//
// None of them refuses a player who comes late or was never in: it does nothing, and answers with what there is.
struct Contest {
    using Serve = std::function<void(Call&)>;
    using Prize = std::function<std::string(const Call&, int place)>;  // a list of goods

    Rounds::Rule rounds;
    const char* entry;  // reply keys of the player's own entry and of their group
    const char* members;
    const char* points;  // the name of the points in both
    double worth;        // the points of one stage, on a good evening
    Prize prize;
    std::function<void(Json& counts)> begin = {};                  // what else a player has when they join
    std::function<void(const Score&, Json& entry)> describe = {};  // adds it to the entry
    const char* reason = nullptr;  // under which the game looks for the goods in "reward_list"

    static Prize PrizesIn(const char* table);  // one that has a row for each "rank"

    Serve Entry() const;  // the first one in a round lets the player join
    Serve Group() const;
    using Act = std::function<void(Call&, Entrant&)>;
    Serve During(Act act) const;              // acts only while the round runs and they are in
    Serve Earned(Act act) const;              // brings what was earned in the round, if need be later
    Serve Count(std::string argument) const;  // adds the points of a cleared stage
    Serve Reward() const;                     // once, after the end
    Settlement::Pay PayByLetter() const;      // whom it has never reached
    static void ChangeNickname(Call&) {}      // names come from the profile each time

private:
    void Enter(Call& call, Entrant& entrant, bool bringsPoints) const;
    void AnswerWithEntry(Call& call, const std::optional<Score>& score) const;
};

}  // namespace Local
