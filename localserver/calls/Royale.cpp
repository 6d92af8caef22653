// The royale: four teams outshine each other. Players first shine for themselves, and reaching their own goal brings
// them into the team of all players and neighbours 1 to 4. The other teams have five neighbours each.

#include <algorithm>
#include <array>

#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Inbox.h"
#include "localserver/Scores.h"
#include "localserver/Settlement.h"
#include "localserver/Tables.h"

namespace Local::Royale {

namespace {

constexpr Rounds::Rule ROUNDS{30, "royale_reward_time"};
constexpr int TEAMS = 4;
constexpr int NEIGHBOURS_IN_A_TEAM = 5;
constexpr double WORTH = 580;  // of a cleared stage

struct Team {
    std::int64_t id = 0, points = 0;
    std::vector<Standing> members = {};  // the best first
    std::string updated = {};
};

bool IsInTeam(const Entrant& entrant) { return entrant.score && entrant.score->group > 0; }

// The players' own team comes first. The numbers of the teams differ from group to group.
std::array<Team, TEAMS> TeamsOf(const Entrant& entrant) {
    std::array<Team, TEAMS> teams;
    const std::int64_t group = IsInTeam(entrant) ? entrant.score->group : 1;
    for (int place = 0; place < TEAMS; ++place) teams[place].id = (group - 1) * TEAMS + place + 1;
    for (const Standing& standing : entrant.Ranking(WORTH)) {
        Team& team = teams[standing.isRival ? std::stoi(standing.userId) / NEIGHBOURS_IN_A_TEAM : 0];
        team.members.push_back(standing);
        team.points += standing.points;
        team.updated = std::max(team.updated, standing.updated);
    }
    return teams;
}

int PlaceOfOwnTeam(std::array<Team, TEAMS> teams) {
    const std::int64_t own = teams[0].id;
    std::ranges::sort(teams, [](const Team& a, const Team& b) {
        return a.points != b.points ? a.points > b.points : a.updated < b.updated;
    });
    return int(std::ranges::find(teams, own, &Team::id) - teams.begin()) + 1;
}

// Answers

void AnswerWithPrivate(Call& call, const Entrant& entrant) {
    call.Answer("royale_private_info", entrant.score ? entrant.score->counts : Json());
}

Json Member(Call& call, const Entrant& entrant, const Team& team, const Standing& standing) {
    Json member = Scores::MemberOf(call, standing).Set("race_id", entrant.score->round).Set("group_id", team.id);
    member.Set("section_id", entrant.score->group).Set("tier", 1);
    return member.Set("cnt", standing.points).Set("rank", 0);
}

void AnswerWithEntry(Call& call, const Entrant& entrant) {
    if (!IsInTeam(entrant)) return call.Answer("royale_race_info", {});
    const Team own = TeamsOf(entrant)[0];
    const Standing& mine = own.members[Scores::PlaceOf(entrant.score->userId, own.members) - 1];
    call.Answer("royale_race_info", Member(call, entrant, own, mine).Set("rank", entrant.score->place));
}

// Calls

// Whoever played without a network brings points before anything else. Whoever was paid for their own goal after the
// show, by a clock that was ahead, has no team yet.
Entrant Enter(Call& call, bool bringsPoints) {
    Entrant entrant(call, ROUNDS);
    if (entrant.Enter(bringsPoints)) {
        entrant.score->counts.Set("cnt", 0).Set("is_complete", 0).Set("send_heart_time", "").Set("updated", "");
        entrant.Save();
    } else if (entrant.IsPlaying() && !IsInTeam(entrant) && entrant.score->counts["is_complete"].AsInt() == 1) {
        entrant.JoinGroup();
        entrant.Save();
    }
    return entrant;
}

void SendPrivate(Call& call) { AnswerWithPrivate(call, Enter(call, false)); }

void SendEntry(Call& call) { AnswerWithEntry(call, Entrant(call, ROUNDS)); }

void SendTeams(Call& call) {
    Json members = Json::Object(), sections = Json::Object();
    if (const Entrant entrant(call, ROUNDS); IsInTeam(entrant)) {
        const auto teams = TeamsOf(entrant);
        for (const Standing& standing : teams[0].members)
            members.Set(standing.userId, Member(call, entrant, teams[0], standing));
        for (const Team& team : teams) {
            Json section = Json::Object().Set("race_id", entrant.score->round).Set("section_id", entrant.score->group);
            section.Set("group_id", team.id)
                .Set("total_cnt", std::min<std::int64_t>(team.points, INT32_MAX))
                .Set("updated", team.updated);
            section.Set("user_id", team.members[0].userId);
            section.Set("best_img_url", Scores::MemberOf(call, team.members[0])["img_url"]);
            sections.Set(std::to_string(team.id), section);
        }
    }
    call.Answer("royale_race_info_set", members);
    call.Answer("royale_section_info_set", sections);
}

// Until they are in a team, a player's points count for their own goal, whichever call brings them.
Entrant CountStage(Call& call) {
    Settlement::OpenForLatePoints(call, ROUNDS);
    Entrant entrant = Enter(call, true);
    if (!entrant.TakesPoints()) return entrant;
    const std::int64_t points = std::clamp<std::int64_t>(call.Number("cnt"), 0, INT32_MAX);
    Json& own = entrant.score->counts;
    if (IsInTeam(entrant)) entrant.score->Add(points, call.now);
    else
        own.Set("cnt", std::min<std::int64_t>(own["cnt"].AsLong() + points, INT32_MAX))
            .Set("updated", call.now.ToText());
    entrant.Save();
    return entrant;
}

void AddToOwnGoal(Call& call) { AnswerWithPrivate(call, CountStage(call)); }
void AddToTeam(Call& call) { AnswerWithEntry(call, CountStage(call)); }

std::string Prize(const Call& call, std::string_view type, int place = 0) {
    for (const Json row : call.tables.Rows("royale_reward").Items())
        if (row["reward_type"].View() == type && row["rank"].AsInt() == place) return row["item_ids"].AsText();
    return "";
}

bool HasReachedOwnGoal(const Call& call, const Entrant& entrant) {
    const int goal = call.tables.Setting("royale_personal_mission_goal").AsInt();
    return entrant.score && entrant.score->counts["is_complete"].AsInt() == 0 &&
           entrant.score->counts["cnt"].AsLong() >= goal;
}

void CompleteOwnGoal(Call& call) {
    Entrant entrant(call, ROUNDS);
    const bool isFirst = entrant.IsPlaying() && HasReachedOwnGoal(call, entrant);
    if (isFirst) {
        entrant.score->counts.Set("is_complete", 1);
        entrant.JoinGroup();
        entrant.Save();
    }
    call.Reward(IsInTeam(entrant) ? Prize(call, "private") : "", isFirst);
    AnswerWithPrivate(call, entrant);
    AnswerWithEntry(call, entrant);
}

// Too late for a team
Settlement::Gifts PayOwnGoal(Call& call, const Round& round) {
    Entrant entrant(call, round);
    if (!HasReachedOwnGoal(call, entrant)) return {};
    entrant.score->counts.Set("is_complete", 1);
    entrant.Save();
    return {{Prize(call, "private"), "LAZER_ROYALE_OWN_GOAL_LETTER"}};
}

constexpr const char* PAID_PLACE = "paid_team_place";  // of a score's counts

void ClaimFor(Entrant& entrant, const std::array<Team, TEAMS>& teams) {
    entrant.score->counts.Set(PAID_PLACE, PlaceOfOwnTeam(teams));
    entrant.Claim(Scores::PlaceOf(entrant.score->userId, teams[0].members));
}

// For the place of the team, and for leading it.
void ClaimReward(Call& call) {
    Entrant entrant(call, ROUNDS);
    const bool isFirst = entrant.MayClaim();
    if (isFirst || (entrant.score && entrant.score->place > 0)) {
        const auto teams = TeamsOf(entrant);
        if (isFirst) ClaimFor(entrant, teams);
        call.Reward(Prize(call, "group", PlaceOfOwnTeam(teams)), isFirst);
        if (entrant.score->place == 1) call.Reward(Prize(call, "leader"), isFirst);
    } else {
        call.Reward("", false);
    }
    AnswerWithEntry(call, entrant);
}

// Points that came after the claim may have moved both up.
Settlement::Gifts PayTeam(Call& call, const Round& round) {
    Entrant entrant(call, round);
    const bool isFirst = entrant.IsOwedAPrize();
    if (!isFirst && !entrant.HasPointsSinceClaim()) return {};
    const bool hasLed = entrant.score->place == 1;
    const int paid = entrant.score->counts[PAID_PLACE].AsInt();
    ClaimFor(entrant, TeamsOf(entrant));
    const int place = entrant.score->counts[PAID_PLACE].AsInt();
    Settlement::Gifts gifts;
    if (isFirst || place < paid)
        gifts.push_back({Goods::Beyond(isFirst ? "" : Prize(call, "group", paid), Prize(call, "group", place)),
                         "LAZER_ROYALE_TEAM_REWARD", place, !isFirst});
    if (entrant.score->place == 1 && !hasLed)
        gifts.push_back({Prize(call, "leader"), "LAZER_ROYALE_LEADER_REWARD", 1, !isFirst});
    return gifts;
}

constexpr const char* TITLE = "LAZER_ROYALE_TITLE";
const Settlement OWN_GOAL{ROUNDS, "royale/completeprivatemission", TITLE, PayOwnGoal, Settlement::AT_THE_END};
const Settlement TEAM_PRIZE{ROUNDS, "royale/reward", TITLE, PayTeam};

Json HeartFrom(const std::string& sender) {
    return Json::Object().Set("m_type", Inbox::ROYALE_HEART).Set("sender", sender);
}

// To everybody in the team, once a day. The best neighbour there sends one back at once.
void SendHearts(Call& call) {
    Entrant entrant(call, ROUNDS);
    if (entrant.IsPlaying() && IsInTeam(entrant)) {
        Json& counts = entrant.score->counts;
        const DateTime last = DateTime::FromUnixMilliseconds(counts["send_heart_time"].AsDouble() * 1000);
        const auto team = TeamsOf(entrant)[0].members;
        if (last.Date() != call.now.Date()) {
            for (const Standing& mate : team)
                if (!mate.isRival && mate.userId != entrant.score->userId)
                    Inbox::Send(call, mate.userId, HeartFrom(entrant.score->userId), call.Milliseconds());
            const auto neighbour = std::ranges::find_if(team, &Standing::isRival);
            Inbox::Deliver(call, HeartFrom(neighbour->userId));
            counts.Set("send_heart_time", call.Milliseconds() / 1000);
            entrant.Save();
        }
    }
    AnswerWithPrivate(call, entrant);
}

// By their places in their teams: whoever led theirs has a badge.
void RankFriends(Call& call) {
    Json ranks = Json::Array();
    if (const Entrant entrant(call, ROUNDS); entrant.round)
        for (const Team& team : TeamsOf(entrant))
            for (const std::string& id : call.List("friend_ids"))
                if (const int place = Scores::PlaceOf(id, team.members); place > 0)
                    ranks.Add(Json::Object().Set("user_id", id).Set("rank", place));
    call.Answer("royale_friend_ranking_list", ranks);
}

void LogPush(Call& call) { call.KeepLog("push " + call.Text("push_type") + " to team " + call.Text("group_id")); }

const Feature ROYALE_CALLS{{
    {"royale/privateinfo", SendPrivate},
    {"royale/addprivatecnt", AddToOwnGoal},
    {"royale/completeprivatemission", CompleteOwnGoal},
    {"royale/info", SendEntry},
    {"royale/group", SendTeams},
    {"royale/addcnt", AddToTeam},
    {"royale/reward", ClaimReward},
    {"royale/sendheart", SendHearts},
    {"royale/sendpushtogroup", LogPush},
    {"royale/friend/list", RankFriends},
    {"royale/changenickname", [](Call&) {}},
}};

}  // namespace

}  // namespace Local::Royale
