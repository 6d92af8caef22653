#include "localserver/TeamHelp.h"

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Inbox.h"

namespace Local {

static TeamHelp HelpFrom(const Database::Row& row) {
    TeamHelp help;
    help.team = std::stoi(row[0]);
    help.asker = row[1];
    help.created = std::stoll(row[2]);
    help.updated = std::stoll(row[3]);
    const std::vector<std::string> slots = Text::Split(row[4], ',');
    std::copy_n(slots.begin(), std::min(slots.size(), help.slots.size()), help.slots.begin());
    return help;
}

std::vector<TeamHelp> TeamHelp::AllOf(Call& call, int team) {
    std::vector<TeamHelp> all;
    for (const auto& row : call.database.Run(
             "SELECT team, asker, created, updated, slots FROM team_helps WHERE team = ? ORDER BY created", {team}))
        all.push_back(HelpFrom(row));
    return all;
}

std::optional<TeamHelp> TeamHelp::Find(Call& call, int team, const std::string& asker) {
    const auto rows = call.database.Run(
        "SELECT team, asker, created, updated, slots FROM team_helps WHERE team = ? AND asker = ?", {team, asker});
    return rows.empty() ? std::nullopt : std::optional(HelpFrom(rows[0]));
}

// What lies in the future was asked before the clock was set back.
std::int64_t TeamHelp::LastAsked(Call& call, const std::string& asker) {
    const auto last = call.database.First("SELECT MAX(created) FROM team_helps WHERE asker = ? AND created <= ?",
                                          {asker, call.Milliseconds()});
    return last && !last->empty() ? std::stoll(*last) : 0;
}

void TeamHelp::Ask(Call& call, const Team& team, const std::string& asker, std::int64_t time) {
    call.database.Run("INSERT OR REPLACE INTO team_helps (team, asker, created, updated, slots) "
                      "VALUES (?1, ?2, ?3, ?3, ',,,,')",
                      {team.id, asker, time});
}

bool TeamHelp::IsFrom(const std::string& helper) const {
    return std::ranges::any_of(slots, [&](const std::string& slot) { return slot.starts_with(helper + ":"); });
}

void TeamHelp::Give(Call& call, Team team, Member helper, std::int64_t time) {
    *std::ranges::find(slots, "") = helper.userId + ":" + std::to_string(time);
    updated = std::max(time, updated + 1);  // the game sees a change by it
    call.database.Run("UPDATE team_helps SET updated = ?, slots = ? WHERE team = ? AND asker = ?",
                      {updated, Text::Join(slots, ","), team.id, asker});
    ++team.helpCount;
    team.Save(call);
    ++helper.helpCount;
    helper.Save(call);

    if (Member::Of(call, asker).IsNeighbour(call)) return;
    Json heart = Json::Object().Set("m_type", Inbox::TEAM_HELP).Set("sender", helper.userId);
    heart.Set("team_id", team.id).Set("team_name", team.ShownName(call)).Set("emblem", team.emblem);
    Inbox::Send(call, asker, heart, time);
}

}  // namespace Local
