#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/Json.h"
#include "localserver/Rivals.h"
#include "localserver/Rounds.h"
#include "localserver/Settlement.h"

namespace Local {

class Call;

// What a player has in one round of an event that ranks them: a row of the table "scores".
struct Score {
    int event = 0;
    std::int64_t round = 0;
    std::int64_t group = 0;  // from 1; 0 while they are in none
    std::string userId;
    std::int64_t points = 0;
    Json counts = Json::Object();      // whatever else the event counts
    std::string joined, updated = {};  // `updated` is empty until they have points
    int place = 0;                     // 0 until they have claimed the reward

    void Add(std::int64_t morePoints, DateTime now);
};

// One line of a ranking.
struct Standing {
    std::string userId;
    std::int64_t points = 0;
    std::string joined, updated;
    bool isRival = false;
};

// The caller in the round that a call means. What they may do there depends on it:
//
//   Entrant entrant(call, ROUNDS);
//   if (entrant.TakesPoints()) entrant.score->Add(call.Number("score"), call.now);
//   AnswerWith(entrant.score);  // a call that comes too late is never refused
class Entrant {
public:
    Entrant(Call& call, const Rounds::Rule& rule);
    Entrant(Call& call, std::optional<Round> round);

    const std::optional<Round> round;
    std::optional<Score> score;  // none while they aren't in

    // The first call while the round runs lets them in, and later one with points from it, until they could have
    // claimed the reward. Gives whether this was it.
    bool Enter(bool bringsPoints = false);
    // Puts them into the first group that has room; nobody leaves one. Divisions have groups of their own.
    static constexpr int PLAYERS_IN_A_GROUP = 10;
    void JoinGroup(int players = PLAYERS_IN_A_GROUP, int division = 0);

    bool IsPlaying() const;    // they are in, and the round runs
    bool TakesPoints() const;  // or it is over, and points that were earned in it may still arrive (Settlement.h)
    void Save() const;

    // All players of their group (or of the first, while they have none) and these rivals: more points first, then who
    // had them earlier. Needs a round.
    std::vector<Standing> Ranking(double worth, int rivals = Rivals::IN_A_GROUP) const;

    bool IsOwedAPrize() const;  // they have points, and haven't claimed it
    bool MayClaim() const;      // it, in the hours after the end
    void Claim(int place);

    // Points that came after the claim may lead to a better place. The letter then brings what its prize has beyond the
    // one that was paid.
    using Prize = std::function<std::string(int place)>;
    bool HasPointsSinceClaim() const;
    Settlement::Gifts Settle(int place, const Prize& prize);

private:
    bool TakesLatePoints() const;

    Call& _call;
};

namespace Scores {

int PlaceOf(const std::string& userId, const std::vector<Standing>& ranking);  // from 1; 0 when they aren't in it

// Who it is, as all rankings tell it. Name and picture stay empty for a rival, whom the game knows by the id, and for a
// player who hides them.
Json MemberOf(Call& call, const Standing& standing);

}  // namespace Scores

}  // namespace Local
