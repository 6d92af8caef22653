// The burrito race: a team's members roll towards one goal, and each of them gets the reward. The neighbours among them
// bring two thirds of it by the end of the round.

#include <algorithm>

#include "engine/files/Crypto.h"
#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Scores.h"
#include "localserver/Settlement.h"
#include "localserver/Tables.h"
#include "localserver/Team.h"

namespace Local {

namespace {

// Nobody is paid after the end, but the points of the last evening may still come.
constexpr Rounds::Rule BURRITO_ROUNDS{.event = 736, .rewardHours = "burrito_reward_time"};
constexpr int POINTS_OF_A_STAGE = 10;
constexpr const char* IN_OTHER_TEAMS = "teams";  // of a score's counts: points by team, for teams that were left

struct Share {
    Member member;
    std::int64_t points = 0;
    std::string updated = {};
};

int Goal(Call& call) { return Team::Setting(call, "team_burrito_goal_point", 5000); }

// A stage at a time, evenly over the round; the round and the team decide whose turn it is.
void AddNeighbours(Call& call, const Round& round, const Team& team, DateTime until, std::vector<Share>& shares) {
    std::vector<Share*> neighbours;
    for (Share& share : shares)
        if (share.member.IsIn(team.id) && share.member.IsNeighbour(call)) neighbours.push_back(&share);
    if (neighbours.empty()) return;

    const int stages = Goal(call) * 2 / 3 / POINTS_OF_A_STAGE;
    const double length = (round.ends - round.begins).TotalSeconds();
    for (int stage = 1; stage <= stages; ++stage) {
        const DateTime done = round.begins.AddSeconds(length * stage / (stages + 1));
        if (done > until) return;
        const std::string lot = Text::Format("{0}:{1}:{2}", round.number, team.id, stage);
        Share& share = *neighbours[Crypto::Crc32(lot) % neighbours.size()];
        share.points += POINTS_OF_A_STAGE;
        share.updated = done.ToText();
    }
}

// Of all members, and of those who have left: the points stay with the team. The neighbours' are those until then.
std::vector<Share> SharesOf(Call& call, const Round& round, const Team& team, DateTime until) {
    std::vector<Share> shares;
    for (Member& member : Member::AllOf(call, team.id))
        if (member.IsIn(team.id)) shares.push_back({std::move(member)});
    for (const auto& row :
         call.database.Run("SELECT user_id, group_id, points, counts, updated FROM scores JOIN players USING (user_id) "
                           "WHERE event = ? AND round = ?",
                           {round.event, round.number})) {
        const bool isPresent = std::stoi(row[1]) == team.id;
        const std::int64_t points =
            isPresent ? std::stoll(row[2]) : Json::Parse(row[3])[IN_OTHER_TEAMS][std::to_string(team.id)].AsLong();
        if (points == 0) continue;
        auto share = std::ranges::find_if(shares, [&](const Share& one) { return one.member.userId == row[0]; });
        if (share == shares.end()) share = shares.insert(shares.end(), {Member::Of(call, row[0])});
        share->points = points;
        share->updated = row[4];
    }
    AddNeighbours(call, round, team, until, shares);
    return shares;
}

std::vector<Share> SharesOf(Call& call, const Round& round, const Team& team) {
    return SharesOf(call, round, team, call.now);
}

std::int64_t TotalOf(const std::vector<Share>& shares) {
    std::int64_t total = 0;
    for (const Share& share : shares) total += share.points;
    return std::min<std::int64_t>(total, INT32_MAX);  // the client reads anything larger as 0
}

const Share* ShareOfCaller(Call& call, const std::vector<Share>& shares) {
    const auto own =
        std::ranges::find(shares, call.Caller().userId, [](const Share& one) { return one.member.userId; });
    return own == shares.end() ? nullptr : &*own;
}

// The caller, in a team that is at its goal. Whoever joins it only then has had no part in it. Of each player only the
// time of their last points is known, so in doubt the caller was there.
bool HasHadPart(Call& call, const Round& round, const Team& team, const std::vector<Share>& shares) {
    const Share* own = ShareOfCaller(call, shares);
    if (!own) return false;
    const std::string joined = own->member.created;
    const bool hasComeBack = own->updated < joined;
    if (own->points > 0 && (hasComeBack || !own->member.IsIn(team.id))) return true;
    std::int64_t before = 0;
    for (const Share& share : SharesOf(call, round, team, DateTime::Parse(joined).value_or(call.now)))
        if (share.member.userId != own->member.userId && share.updated < joined) before += share.points;
    return before < Goal(call);
}

Json DescribeShare(Call& call, const Share& share, const Round& round, int team, bool hasReward) {
    const Member& member = share.member;
    Json json = Json::Object().Set("user_id", member.userId).Set("team_id", team).Set("race_id", round.number);
    json.Set("nickname", member.ShownName(call))
        .Set("img_url", member.picture)
        .Set("img_id", member.showsPicture ? 1 : 0);
    const bool isPresent = member.IsIn(team);  // or else they may lead another one by now
    json.Set("leader", isPresent && member.isLeader ? 1 : 0).Set("point", share.points).Set("left", !isPresent);
    return json.Set("reward", hasReward).Set("updated", share.updated);
}

void AnswerWithTeam(Call& call, const Team& team, const std::vector<Share>& shares) {
    Json json = Json::Object().Set("team_id", team.id).Set("name", team.ShownName(call)).Set("emblem", team.emblem);
    call.Answer("burrito_team_info", json.Set("total", TotalOf(shares)));
}

void ReadBurrito(Call& call) {
    const auto round = Rounds::MeantBy(call, BURRITO_ROUNDS);
    const auto team = Team::Find(call, Text::ParseInt(call.OptionalText("team_id")).value_or(0));
    Json members = Json::Array();
    if (round && team) {
        const std::vector<Share> shares = SharesOf(call, *round, *team);
        AnswerWithTeam(call, *team, shares);
        for (const Share& share : shares) members.Add(DescribeShare(call, share, *round, team->id, false));
    }
    call.Answer("burrito_user_info_list", members);
}

std::optional<Team> TeamOfCaller(Call& call) {
    const Member self = Member::Of(call, call.Caller().userId);
    return self.status == Member::IN_TEAM ? Team::Find(call, self.team) : std::nullopt;
}

// Whoever comes to another team begins anew there, and goes on where they were when they come back.
void MoveTo(const Team& team, Score& score) {
    if (score.group == team.id) return;
    Json teams = score.counts[IN_OTHER_TEAMS] ? score.counts[IN_OTHER_TEAMS] : Json::Object();
    if (score.group > 0) teams.Set(std::to_string(score.group), score.points);
    score.points = teams[std::to_string(team.id)].AsLong();
    score.group = team.id;
    score.counts.Set(IN_OTHER_TEAMS, teams);
}

bool IsDone(Call& call, const std::vector<Share>& shares) { return TotalOf(shares) >= Goal(call); }

// Whoever has had no part in a team's burrito is told that they have its reward, and the game doesn't ask for it.
void AnswerWithMember(Call& call, const Entrant& entrant, const Team& team, const std::vector<Share>& shares) {
    const Share* own = ShareOfCaller(call, shares);
    if (!own) return;
    const bool isPaid = entrant.score && entrant.score->place > 0;
    const bool hasReward = isPaid || (IsDone(call, shares) && !HasHadPart(call, *entrant.round, team, shares));
    call.Answer("burrito_user_info", DescribeShare(call, *own, *entrant.round, team.id, hasReward));
}

// An empty text clears the game's copy: the player may have been removed from the team while playing.
void ReadOwnShare(Call& call) {
    const Entrant entrant(call, BURRITO_ROUNDS);
    const auto team = TeamOfCaller(call);
    if (!team) call.Answer("burrito_user_info", "");
    if (!entrant.round || !team) return;
    if (entrant.round->IsRunning(call.now)) Settlement::Open(call, *entrant.round);  // their first points may come late
    AnswerWithMember(call, entrant, *team, SharesOf(call, *entrant.round, *team));
}

// Comes with a cleared stage, and is never refused.
void AddBurritoPoints(Call& call) {
    Settlement::OpenForLatePoints(call, BURRITO_ROUNDS);
    Entrant entrant(call, BURRITO_ROUNDS);
    const auto team = TeamOfCaller(call);
    if (!entrant.round || !team) return;
    entrant.Enter(true);
    if (entrant.TakesPoints()) {
        MoveTo(*team, *entrant.score);
        entrant.score->Add(Text::ParseLong(call.OptionalText("point")).value_or(0), call.now);
        entrant.Save();
    }
    const std::vector<Share> shares = SharesOf(call, *entrant.round, *team);
    AnswerWithTeam(call, *team, shares);
    AnswerWithMember(call, entrant, *team, shares);
}

std::string BurritoPrize(Call& call, const Round& round, const Team& team, const std::vector<Share>& shares) {
    const bool isDue = IsDone(call, shares) && HasHadPart(call, round, team, shares);
    return isDue ? call.tables.Row("team", "key", "team_burrito_reward")["value"].AsText() : "";
}

void TakeBurritoReward(Call& call) {
    Entrant entrant(call, BURRITO_ROUNDS);
    const auto team = TeamOfCaller(call);
    std::string goods;
    bool isFirst = false;
    if (entrant.round && team) {
        const std::vector<Share> shares = SharesOf(call, *entrant.round, *team);
        entrant.Enter();
        if (entrant.score) goods = BurritoPrize(call, *entrant.round, *team, shares);
        if (!goods.empty()) {  // or else another team may still owe them one
            isFirst = entrant.score->place == 0;
            MoveTo(*team, *entrant.score);
            entrant.Claim(1);
        }
        AnswerWithMember(call, entrant, *team, shares);
    }
    call.Reward(goods, isFirst, "burrito/reward");
}

std::vector<int> TeamsPlayedFor(const Score& score) {
    std::vector<int> teams;
    if (score.points > 0) teams.push_back(int(score.group));
    for (const auto& [team, points] : score.counts[IN_OTHER_TEAMS].Members())
        if (points.AsLong() > 0) teams.push_back(Text::ParseInt(team).value_or(0));
    return teams;
}

// For one of the teams that they have played for; they may have left it since.
Settlement::Gifts PayBurrito(Call& call, const Round& round) {
    Entrant entrant(call, round);
    if (!entrant.score || entrant.score->place > 0) return {};
    for (const int id : TeamsPlayedFor(*entrant.score)) {
        const auto team = Team::Find(call, id);
        const std::string goods = team ? BurritoPrize(call, round, *team, SharesOf(call, round, *team)) : "";
        if (goods.empty()) continue;
        entrant.Claim(1);
        return {{goods, "TEAM_BURRITO_LETTER"}};
    }
    return {};
}

const Settlement BURRITO_LETTER{BURRITO_ROUNDS, "burrito/reward", "POPUP_TEAM_BURRITO_TITLE_TEXT", PayBurrito};

const Feature BURRITO{{
    {"burrito", ReadBurrito, Feature::ANYBODY},
    {"burrito/user", ReadOwnShare},
    {"burrito/addpoint", AddBurritoPoints},
    {"burrito/reward", TakeBurritoReward},
}};

}  // namespace

}  // namespace Local
