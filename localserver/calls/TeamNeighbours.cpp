#include "localserver/TeamNeighbours.h"

#include <algorithm>
#include <span>

#include "engine/files/Crypto.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Neighbour.h"
#include "localserver/Promise.h"
#include "localserver/Tables.h"
#include "localserver/TeamHelp.h"

namespace Local {

namespace {

constexpr std::int64_t MINUTES_UNTIL_HELP[] = {1, 5, 20, 60, 180};      // of the first member, the second...
constexpr std::int64_t MINUTES_UNTIL_FULL[] = {40, 95, 170, 260, 350};  // of a neighbour's request
constexpr std::int64_t MINUTES_UNTIL_AGREED = 5;
constexpr std::int64_t MINUTES_UNTIL_JOINING = 10;
constexpr int FASTEST_ANSWER = 5;  // seconds
constexpr int SLOWEST_ANSWER = 20;
constexpr int MOST_ANSWERS = 3;  // within ten minutes
constexpr int MOST_RECRUITS = 5;

// There are no dice: what happened before decides.
std::size_t Lot(const std::string& seed) { return Crypto::Crc32(seed); }

std::vector<Member> NeighboursIn(Call& call, int team) {
    std::vector<Member> neighbours = Member::AllOf(call, team);
    std::erase_if(neighbours, [&](const Member& one) { return !one.IsIn(team) || !one.IsNeighbour(call); });
    return neighbours;
}

// One of these groups of ready-made lines, but not the last one again.
std::string LineOf(Call& call, const std::vector<std::string_view>& groups, std::size_t lot,
                   const std::string& last = {}) {
    std::vector<std::string> ids;
    for (const Json row : call.tables.Rows("team_chat_macro").Items())
        if (std::ranges::count(groups, row["group"].View()) > 0 && row["id"].AsText() != last)
            ids.push_back(row["id"].AsText());
    return ids.empty() ? "" : ids[lot % ids.size()];
}

// The neighbour, if still in the team that a promise is about.
std::optional<std::pair<Team, Member>> StillThere(Call& call, const Promise& promise) {
    const auto team = Team::Find(call, std::stoi(promise.detail));
    const Member neighbour = Member::Of(call, promise.neighbour);
    if (!team || !neighbour.IsIn(team->id)) return std::nullopt;
    return std::pair(*team, neighbour);
}

// Hearts

void GiveHeart(Call& call, const Promise& promise) {
    const auto there = StillThere(call, promise);
    if (!there) return;
    const auto& [team, neighbour] = *there;
    auto help = TeamHelp::Find(call, team.id, promise.receiver);
    if (help && help->created <= promise.due && !help->IsFull()) help->Give(call, team, neighbour, promise.due);
}
const Promise::Kind HEART_GIVEN{"team_heart", GiveHeart};

void PromiseHearts(Call& call, const Team& team, const std::string& asker, std::span<const std::int64_t> minutes,
                   bool mayRepeat) {
    std::vector<Member> helpers = NeighboursIn(call, team.id);
    std::erase_if(helpers, [&](const Member& one) { return one.userId == asker; });
    const std::size_t count = mayRepeat ? minutes.size() : std::min(minutes.size(), helpers.size());
    for (std::size_t i = 0; i < count && !helpers.empty(); ++i)
        Promise::Make(call, HEART_GIVEN,
                      {helpers[i % helpers.size()].userId, asker, call.Milliseconds() + minutes[i] * MINUTE,
                       std::to_string(team.id)});
}

// Lines

void WriteAnswer(Call& call, const Promise& promise) {
    const std::size_t colon = promise.detail.find(':');
    if (const auto there = StillThere(call, promise))
        there->first.WriteLine(call, there->second, Team::READY_MADE, promise.detail.substr(colon + 1), promise.due);
}
const Promise::Kind ANSWER{"team_answer", WriteAnswer};

int CountAnswers(Call& call, const Team& team) {
    int count = 0;
    for (const auto& row : call.database.Run("SELECT user_id FROM team_lines WHERE team = ? AND created > ?",
                                             {team.id, call.Milliseconds() - 10 * MINUTE}))
        if (Neighbour::WithUserId(call.tables, row[0])) ++count;
    const std::string coming = std::to_string(team.id) + ":";
    for (const auto& row : call.database.Run("SELECT detail FROM promises WHERE kind = 'team_answer'"))
        if (row[0].starts_with(coming)) ++count;
    return count;
}

// Members

void AcceptApplicant(Call& call, const Promise& promise) {
    const auto there = StillThere(call, promise);
    const Member applicant = Member::Of(call, promise.receiver);
    if (there && applicant.IsWaitingFor(there->first.id) && there->first.HasRoom(call))
        there->first.TakeIn(call, applicant, promise.due);
}
const Promise::Kind AGREEMENT{"team_agreement", AcceptApplicant};

// One without a team, whose stage is far enough, and whom this team has not turned away.
std::optional<Member> FindRecruit(Call& call, const Team& team) {
    for (const Neighbour& neighbour : Neighbour::All(call.tables)) {
        Member member = Member::Of(call, neighbour.userId);
        const bool isTurnedAway = call.database
                                      .First("SELECT user_id FROM team_turned_away WHERE team = ? AND user_id = ?",
                                             {team.id, neighbour.userId})
                                      .has_value();
        if (!neighbour.team.empty() || member.status != Member::NONE || isTurnedAway) continue;
        if (member.Level(call) < team.minLevel) continue;
        TeamNeighbours::Introduce(member, neighbour);
        return member;
    }
    return std::nullopt;
}

void SendRecruit(Call& call, const Promise& promise);
const Promise::Kind JOINING{"team_joining", SendRecruit};

void PromiseToJoin(Call& call, const Team& team, std::int64_t due) {
    Promise::Make(call, JOINING, {"", "", due, std::to_string(team.id)});
}

void SendRecruit(Call& call, const Promise& promise) {
    const auto team = Team::Find(call, std::stoi(promise.detail));
    if (!team) return;
    const std::vector<Member> all = Member::AllOf(call, team->id);
    if (std::ranges::count_if(all, [&](const Member& one) { return one.IsNeighbour(call); }) >= MOST_RECRUITS) return;

    if (auto recruit = team->HasRoom(call) ? FindRecruit(call, *team) : std::nullopt) {
        if (team->isOpen) team->TakeIn(call, *recruit, promise.due);
        else {
            recruit->team = team->id;
            recruit->status = Member::WAITING;
            recruit->created = recruit->updated = DateTime::FromUnixMilliseconds(double(promise.due)).ToText();
            recruit->Save(call);
        }
    }
    PromiseToJoin(call, *team, promise.due + DAY);
}

}  // namespace

void TeamNeighbours::Introduce(Member& member, const Neighbour& neighbour) {
    member.nickname = neighbour.name;
    member.showsPicture = neighbour.picture != "neighbour_default";
    member.picture = neighbour.PictureAddress();
}

void TeamNeighbours::GreetDaily(Call& call, const Team& team) {
    const std::string today = call.Today(), user = call.Caller().userId;
    Json greeted = call.Caller().Collection("team_greeting");
    const std::vector<Member> neighbours = NeighboursIn(call, team.id);
    if (neighbours.empty() || greeted["day"].View() == today) return;
    const std::size_t lot = Lot(user + today);
    const std::string joined = Member::Of(call, user).created;  // another one after each return
    std::vector<std::string_view> groups = {"hello", "stuck", "thanks", "cheer", "bye"};
    if (greeted["joined"].View() != joined) groups = {"hello"};  // nobody owes a newcomer thanks, or sees them off
    const std::string line = LineOf(call, groups, lot, greeted["line"].AsText());
    call.Caller().Write("team_greeting", greeted.Set("day", today).Set("line", line).Set("joined", joined));

    const Member& greeter = neighbours[lot % neighbours.size()];
    team.WriteLine(call, greeter, Team::READY_MADE, line, call.Milliseconds());
    const auto earlier = TeamHelp::Find(call, team.id, greeter.userId);
    if (earlier && !earlier->IsFull()) return;
    TeamHelp::Ask(call, team, greeter.userId, call.Milliseconds());
    PromiseHearts(call, team, greeter.userId, MINUTES_UNTIL_FULL, true);
}

void TeamNeighbours::Answer(Call& call, const Team& team, const std::string& macro) {
    const std::vector<Member> neighbours = NeighboursIn(call, team.id);
    if (neighbours.empty() || CountAnswers(call, team) >= MOST_ANSWERS) return;

    const std::size_t lot = Lot(macro + std::to_string(call.Milliseconds()));
    const Json said = call.tables.Row("team_chat_macro", "id", macro);
    const std::string line = LineOf(call, {said ? said["answer"].View() : "cheer"}, lot);
    if (line.empty()) return;
    const std::int64_t delay = FASTEST_ANSWER + std::int64_t(lot % (SLOWEST_ANSWER - FASTEST_ANSWER + 1));
    Promise::Make(call, ANSWER,
                  {neighbours[lot % neighbours.size()].userId, "", call.Milliseconds() + delay * SECOND,
                   std::to_string(team.id) + ":" + line});
}

void TeamNeighbours::Help(Call& call, const Team& team) {
    PromiseHearts(call, team, call.Caller().userId, MINUTES_UNTIL_HELP, false);
}

void TeamNeighbours::ConsiderRequest(Call& call, const Team& team, const Member& applicant) {
    for (const Member& member : NeighboursIn(call, team.id))
        if (member.isLeader)
            Promise::Make(call, AGREEMENT,
                          {member.userId, applicant.userId, call.Milliseconds() + MINUTES_UNTIL_AGREED * MINUTE,
                           std::to_string(team.id)});
}

void TeamNeighbours::JoinLater(Call& call, const Team& team) {
    PromiseToJoin(call, team, call.Milliseconds() + MINUTES_UNTIL_JOINING * MINUTE);
}

}  // namespace Local
