/*
 * Keeps a player's points in one round of an event, from joining to the prize, and ranks them
 * within their group. An Entrant settles on its round when it is made and loads the caller's row
 * of "scores"; its methods then work on that copy. Enter, JoinGroup and Score::Add don't write to
 * that table, so Save has to follow them, or Claim or Settle, which save by themselves. The
 * score's `place` links the steps: 0 means that no prize was claimed yet, a higher number is the
 * place it was claimed for.
 */
#include "localserver/Scores.h"

#include <algorithm>

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Settlement.h"

namespace Local {

// "log_index" isn't used any more.
static const Feature SCORES{{},
                            R"(
    CREATE TABLE IF NOT EXISTS scores (
        event INTEGER NOT NULL, round INTEGER NOT NULL, user_id TEXT NOT NULL, group_id INTEGER NOT NULL,
        points INTEGER NOT NULL, counts TEXT NOT NULL, log_index INTEGER NOT NULL, joined TEXT NOT NULL,
        updated TEXT NOT NULL, place INTEGER NOT NULL, PRIMARY KEY (event, round, user_id));
)",
                            {.ofPlayers = {"scores"}}};

// Division 0 has the groups 1 to 100000, division 1 those from 100001 to 200000, and so on.
static constexpr std::int64_t GROUPS_IN_A_DIVISION = 100'000;

static std::optional<Score> ScoreOf(Call& call, const Round& round) {
    const std::string& userId = call.Caller().userId;
    const auto rows = call.database.Run("SELECT group_id, points, counts, joined, updated, place "
                                        "FROM scores WHERE event = ? AND round = ? AND user_id = ?",
                                        {round.event, round.number, userId});
    if (rows.empty()) return std::nullopt;
    const Database::Row& row = rows[0];
    return Score{.event = round.event,
                 .round = round.number,
                 .group = std::stoll(row[0]),
                 .userId = userId,
                 .points = std::stoll(row[1]),
                 .counts = Json::Parse(row[2]),
                 .joined = row[3],
                 .updated = row[4],
                 .place = std::stoi(row[5])};
}

static constexpr const char* SINCE_CLAIM = "has_points_since_claim";  // of a score's counts

void Score::Add(std::int64_t morePoints, DateTime now) {
    // Without new points even `updated` stays as it is, since the ranking takes an empty one for a
    // player who has none.
    if (morePoints <= 0) return;
    if (place > 0) counts.Set(SINCE_CLAIM, 1);
    // The addend is cut first, so that the sum can't overflow; then the total stops at 2147483647.
    points = std::min<std::int64_t>(points + std::min<std::int64_t>(morePoints, INT32_MAX), INT32_MAX);
    updated = now.ToText();
}

// Some calls of the races name none. Where the next one has begun already, they mean the last for as long as its reward
// waits for the player. A claim that was kept until that race had closed means it too, but never an earlier one that
// the player has let pass. So do points of a race that has closed, while no other runs.
static std::optional<Round> RoundOfCaller(Call& call, const Rounds::Rule& rule) {
    const auto meant = Rounds::MeantBy(call, rule);
    for (const char* name : {"race_id", "season"})
        if (call.Has(name)) return meant ? meant : Settlement::OpenRound(call, rule.event, call.Number(name));
    // Only calls that name no round get here. The list has the latest first, so the first one that
    // is over is the last race.
    const auto rounds = Rounds::Of(call, rule);
    const auto last = std::ranges::find_if(rounds, [&](const Round& round) { return round.ends < call.now; });
    if (last == rounds.end()) return meant;
    const Entrant before(call, *last);
    // TakesPoints is false without a score, so it has to be asked before the place is read.
    const bool mayBringPoints = !meant && before.TakesPoints() && before.score->place == 0;
    return mayBringPoints || before.MayClaim() ? *last : meant;
}

Entrant::Entrant(Call& call, const Rounds::Rule& rule) : Entrant(call, RoundOfCaller(call, rule)) {}

Entrant::Entrant(Call& call, std::optional<Round> round)
    : round(round), score(round ? ScoreOf(call, *round) : std::nullopt), _call(call) {}

bool Entrant::Enter(bool bringsPoints) {
    // The order matters: the round may only be read once it is known to be there.
    if (score || !round || !(round->IsRunning(_call.now) || (bringsPoints && TakesLatePoints()))) return false;
    score = Score{
        .event = round->event, .round = round->number, .userId = _call.Caller().userId, .joined = _call.now.ToText()};
    // Notes the round as open, or else SettleDue wouldn't come to it for this player.
    Settlement::Open(_call, *round);
    return true;
}

void Entrant::JoinGroup(int players, int division) {
    const std::int64_t before = division * GROUPS_IN_A_DIVISION;
    // Only the newest group of the division is looked at, as those before it are full. With 10
    // players to a group, 10 in group 100003 lead to 100004, and 9 to 100003. Needs a score, thus
    // a successful Enter or a loaded row.
    const auto last = _call.database.Run("SELECT group_id, COUNT(*) FROM scores WHERE event = ? AND round = ? "
                                         "AND group_id > ? AND group_id <= ? GROUP BY group_id ORDER BY group_id DESC",
                                         {round->event, round->number, before, before + GROUPS_IN_A_DIVISION});
    score->group = last.empty() ? before + 1 : std::stoll(last[0][0]) + (std::stoi(last[0][1]) >= players ? 1 : 0);
}

// The constructors and Enter set a score only where there is a round, so the score answers for
// both.
bool Entrant::IsPlaying() const { return score && round->IsRunning(_call.now); }

bool Entrant::TakesLatePoints() const {
    // Until the round closes its dates are enough. After that it takes points only while its row
    // is still in open_rounds, which SettleDue removes.
    return round->IsClaimable(_call.now) ||
           (round->ends < _call.now && Settlement::OpenRound(_call, round->event, round->number));
}

bool Entrant::TakesPoints() const { return IsPlaying() || (score && TakesLatePoints()); }

void Entrant::Save() const {
    _call.database.Run("INSERT OR REPLACE INTO scores (event, round, user_id, group_id, points, counts, log_index, "
                       "joined, updated, place) VALUES (?, ?, ?, ?, ?, ?, 0, ?, ?, ?)",
                       {score->event, score->round, score->userId, score->group, score->points, score->counts.Write(),
                        score->joined, score->updated, score->place});
}

std::vector<Standing> Entrant::Ranking(double worth, int rivals) const {
    const std::int64_t group = score ? std::max<std::int64_t>(1, score->group) : 1;
    std::vector<Standing> ranking;
    // The join leaves out scores whose player isn't in "players".
    for (const auto& row : _call.database.Run("SELECT user_id, points, joined, updated FROM scores JOIN players "
                                              "USING (user_id) WHERE event = ? AND round = ? AND group_id = ?",
                                              {round->event, round->number, group}))
        ranking.push_back({row[0], std::stoll(row[1]), row[2], row[3]});
    for (const Rivals::Rival& rival : Rivals::At(_call.now, *round, group, worth, rivals))
        ranking.push_back({std::to_string(rival.userId), rival.points, round->begins.ToText(), rival.updated, true});

    // Of two with 50 points, the one who had them at 09:00 comes before the one at 10:00. Dates
    // are compared as text, so they must be written in a form that sorts by time. Where all is
    // equal, players stay ahead of rivals, who were added after them.
    std::ranges::stable_sort(ranking, [](const Standing& a, const Standing& b) {
        if (a.points != b.points) return a.points > b.points;
        if (a.updated.empty() != b.updated.empty()) return b.updated.empty();
        return a.updated.empty() ? a.joined < b.joined : a.updated < b.updated;
    });
    return ranking;
}

bool Entrant::IsOwedAPrize() const { return score && score->place == 0 && score->points > 0; }

// The game claims while the round's reward can be had. A claim that it has kept since may arrive later.
bool Entrant::MayClaim() const {
    // "kept" lifts only the limit at the end: a round that still runs can't be claimed either way.
    const bool isInTime = round && (round->IsClaimable(_call.now) || (_call.Has("kept") && round->ends < _call.now));
    return isInTime && IsOwedAPrize();
}

void Entrant::Claim(int place) {
    // Has to be 1 or more, since 0 would leave the prize owed.
    score->place = place;
    score->counts.Remove(SINCE_CLAIM);
    Save();
}

bool Entrant::HasPointsSinceClaim() const { return score && score->counts[SINCE_CLAIM].AsInt() == 1; }

Settlement::Gifts Entrant::Settle(int place, const Prize& prize) {
    // Read before Claim writes over it. Paid for place 5 and now on 3, the player gets what prize
    // 3 has beyond prize 5, and 3 is noted. Now on 7, they keep 5 and get nothing.
    const int paid = score->place;
    Claim(paid == 0 ? place : std::min(place, paid));
    if (paid == 0) return {{prize(place), Settlement::FOR_A_PLACE, place}};
    if (place >= paid) return {};
    return {{Goods::Beyond(prize(paid), prize(place)), Settlement::FOR_A_BETTER_PLACE, place, true}};
}

int Scores::PlaceOf(const std::string& userId, const std::vector<Standing>& ranking) {
    const auto found = std::ranges::find(ranking, userId, &Standing::userId);
    return found == ranking.end() ? 0 : int(found - ranking.begin()) + 1;
}

Json Scores::MemberOf(Call& call, const Standing& standing) {
    Json member = Json::Object().Set("user_id", standing.userId).Set("created", standing.joined);
    member.Set("updated", standing.updated).Set("nickname", "").Set("img_url", "");
    const auto player = standing.isRival ? std::nullopt : Player::WithUserId(call.database, standing.userId);
    // Rivals, and players who aren't found, get no "lang" or "tz".
    if (!player) return member;

    const Json client = player->Record("client"), profile = player->Record("user_profile");
    for (const char* fact : {"lang", "tz"}) member.Set(fact, client[fact]);
    if (profile["img_visible"].AsInt() == 1) member.Set("nickname", profile["name"]).Set("img_url", profile["img_url"]);
    return member;
}

}  // namespace Local
