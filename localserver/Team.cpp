/*
 * Reads and writes the places of members and the teams in the database, and carries out joining,
 * leaving and the handing on of the lead. Member and Team are copies of rows, so a change counts
 * only once it is saved, and saving an old copy of a member puts back its old values in every
 * column. OfCaller and LedByCaller find the caller's team or throw a Refusal. TakeIn and LetGo
 * save the member and write a line to the chat, and LetGo then finds a new leader or dissolves a
 * team that has lost its last player.
 */
#include "localserver/Team.h"

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Language.h"
#include "localserver/Neighbour.h"
#include "localserver/Tables.h"

namespace Local {

// Members

static Member MemberFrom(const Database::Row& row) {
    // The columns are read by their position in "SELECT *", so their order in the table must match
    // this one, as it must in TeamFrom. Numbers go through std::stoi, which throws for an empty
    // text.
    Member member;
    member.userId = row[0];
    member.team = std::stoi(row[1]);
    member.status = Member::EStatus(std::stoi(row[2]));
    member.isLeader = row[3] == "1";
    member.nickname = row[4];
    member.picture = row[5];
    member.showsPicture = row[6] == "1";
    member.helpCount = std::stoi(row[7]);
    member.icyPoints = std::stoi(row[8]);
    member.created = row[9];
    member.updated = row[10];
    member.updatedBeforeAsking = row[11];
    return member;
}

Member Member::Of(Call& call, std::string_view userId) {
    const auto rows = call.database.Run("SELECT * FROM members WHERE user_id = ?", {userId});
    if (!rows.empty()) return MemberFrom(rows[0]);
    // Somebody without a row gets a Member with status NONE, so callers need no case of their own
    // for it. Saving it adds the row.
    Member nobody;
    nobody.userId = userId;
    return nobody;
}

std::vector<Member> Member::AllOf(Call& call, int team) {
    std::vector<Member> all;
    // Those who left still have the team's number in their row, and only the status keeps them
    // out. Those who joined at the same time come in the order of their rows.
    for (const auto& row :
         call.database.Run("SELECT * FROM members WHERE team = ? AND status != 0 ORDER BY created, rowid", {team}))
        all.push_back(MemberFrom(row));
    return all;
}

// There is one row for each user_id, so a new place overwrites the former one. The numbered
// parameters serve both the insert and the update.
void Member::Save(Call& call) const {
    call.database.Run(
        "INSERT INTO members (user_id, team, status, is_leader, nickname, img_url, img_id, help_count, icy_points, "
        "created, updated, updated_before) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12) "
        "ON CONFLICT (user_id) DO UPDATE SET team = ?2, status = ?3, is_leader = ?4, nickname = ?5, img_url = ?6, "
        "img_id = ?7, help_count = ?8, icy_points = ?9, created = ?10, updated = ?11, updated_before = ?12",
        {userId, team, status, isLeader, nickname, picture, showsPicture, helpCount, icyPoints, created, updated,
         updatedBeforeAsking});
}

bool Member::IsNeighbour(Call& call) const { return Neighbour::WithUserId(call.tables, userId).has_value(); }

std::string Member::ShownName(Call& call) const { return Neighbour::ShownName(call, userId, nickname); }

bool Member::IsBeingDeleted(Call& call) const {
    const auto player = Player::WithUserId(call.database, userId);
    return player && player->status == Player::BEING_DELETED;
}

int Member::Level(Call& call) const {
    const auto player = Player::WithUserId(call.database, userId);
    return player ? StageOf(call.tables, *player, call.now) : 0;
}

bool Member::MustWait(Call& call) const {
    // For somebody who waits for an answer, the time of leaving is in updatedBeforeAsking. With 24
    // hours, who left at 10:00 is free at 10:00 the next day. Without a readable date there is no
    // wait.
    const auto since = DateTime::Parse(status == WAITING ? updatedBeforeAsking : updated);
    return since && call.now < since->AddHours(Team::Setting(call, "kick_cool_time", 24));
}

Json Member::ToJson(Call& call) const {
    // After leaving, the row still names the former team, so the number is replaced by 0 here.
    Json json = Json::Object().Set("user_id", userId).Set("team_id", status == NONE ? 0 : team);
    json.Set("status", status).Set("grade", isLeader ? 1 : 0).Set("nickname", ShownName(call));
    json.Set("img_url", picture).Set("img_id", showsPicture ? 1 : 0).Set("help_count", helpCount);
    json.Set("level", Level(call)).Set("r2_point", icyPoints).Set("chat_restrict", 0);
    return json.Set("created", created).Set("updated", updated);
}

// Teams

static Team TeamFrom(const Database::Row& row) {
    Team team;
    team.id = std::stoi(row[0]);
    team.name = row[1];
    team.emblem = std::stoi(row[2]);
    team.isOpen = row[3] == "1";
    team.minLevel = std::stoi(row[4]);
    team.intro = row[5];
    team.helpCount = std::stoi(row[6]);
    team.isNeighbours = row[7] == "1";
    team.created = row[8];
    team.updated = row[9];
    return team;
}

std::optional<Team> Team::Find(Call& call, int id) {
    const auto rows = call.database.Run("SELECT * FROM teams WHERE id = ?", {id});
    return rows.empty() ? std::nullopt : std::optional(TeamFrom(rows[0]));
}

std::vector<Team> Team::All(Call& call) {
    std::vector<Team> all;
    for (const auto& row : call.database.Run("SELECT * FROM teams ORDER BY id")) all.push_back(TeamFrom(row));
    return all;
}

Team Team::OfCaller(Call& call) {
    const Member self = Member::Of(call, call.Caller().userId);
    // A "team_id" in the call is only checked against the stored place. The team itself is found
    // through the member's row.
    if (call.Has("team_id") && !self.IsIn(int(call.Number("team_id"))))
        throw Refusal{NOT_A_MEMBER, "the player is not in that team"};
    const auto team = self.status == Member::IN_TEAM ? Find(call, self.team) : std::nullopt;
    if (!team) throw Refusal{NOT_A_MEMBER, "the player has no team"};
    return *team;
}

Team Team::LedByCaller(Call& call) {
    // OfCaller comes first, so somebody without a team is refused as NOT_A_MEMBER before the lead
    // is looked at.
    const Team team = OfCaller(call);
    if (!Member::Of(call, call.Caller().userId).isLeader) throw Refusal{NOT_THE_LEADER, "only the leader may do this"};
    return team;
}

int Team::Setting(Call& call, std::string_view key, int otherwise) {
    const Json row = call.tables.Row("team", "key", key);
    // `otherwise` is for a missing row only; a row with the value 0 gives 0.
    return row ? row["value"].AsInt() : otherwise;
}

// The name, the time of founding and the mark of a neighbours' team aren't written, so changes to
// them in a copy are lost.
void Team::Save(Call& call) const {
    call.database.Run("UPDATE teams SET emblem = ?, is_open = ?, min_level = ?, intro = ?, help_count = ?, updated = ? "
                      "WHERE id = ?",
                      {emblem, isOpen, minLevel, intro, helpCount, updated, id});
}

int Team::CountMembers(Call& call) const {
    // Those who wait don't count, so requests take up no room. COUNT gives a row even for an empty
    // team, so there is a first value to read.
    return std::stoi(*call.database.First("SELECT COUNT(*) FROM members WHERE team = ? AND status = 1", {id}));
}

static int MostMembers(Call& call) { return Team::Setting(call, "max_team_member", 20); }

bool Team::HasRoom(Call& call) const { return CountMembers(call) < MostMembers(call); }

// What neighbours have written comes in the language of the device.
static std::string InLanguage(Call& call, const std::string& text) {
    const Json texts = Json::Parse(text);
    // Text that isn't a JSON object, as a player would type it, is shown as it stands. An object
    // is read by the language of the device, and by "en" when it lacks that one.
    if (!texts.IsObject()) return text;
    const Json own = texts[Language::KeyOf(call)];
    return (own ? own : texts["en"]).AsText();
}

std::string Team::ShownName(Call& call) const {
    return isNeighbours ? Language::TextOf(call, "neighbours_" + ::Text::ToLower(name), name) : name;
}

Json Team::ToJson(Call& call) const {
    // All the sums come from one pass over those who are in the team. With five members of whom
    // three are neighbours, member_count is 5 and player_count is 2.
    int members = 0, players = 0, level = 0, icyPoints = 0;
    std::string leader;
    for (const Member& member : Member::AllOf(call, id)) {
        if (member.status != Member::IN_TEAM) continue;
        ++members;
        players += !member.IsNeighbour(call);
        level += member.Level(call);
        icyPoints += member.icyPoints;
        if (member.isLeader) leader = member.userId;
    }
    Json json = Json::Object().Set("id", id).Set("name", ShownName(call)).Set("emblem", emblem);
    json.Set("is_open", isOpen ? 1 : 0).Set("min_level", minLevel).Set("member_count", members);
    json.Set("max_count", MostMembers(call)).Set("intro", InLanguage(call, intro));
    json.Set("status", 1).Set("help_count", helpCount).Set("leader_id", leader);
    json.Set("level", level).Set("r2_point", icyPoints);
    if (!isNeighbours) json.Set("player_count", players);  // without them it is no more
    return json.Set("created", created).Set("updated", updated);
}

// Coming and going

void Team::TakeIn(Call& call, Member member, std::int64_t time) const {
    // The member is a copy, so the caller's own one doesn't change. Whether they lead is kept as
    // it was passed in.
    member.team = id;
    member.status = Member::IN_TEAM;
    // Both times start at the joining, and the time kept from before asking is dropped, since the
    // request is over.
    member.created = member.updated = DateTime::FromUnixMilliseconds(double(time)).ToText();
    member.updatedBeforeAsking.clear();
    member.Save(call);
    WriteLine(call, member, CHANGE, "1", time);
}

// Without players a team that one of them has founded is no more, and its neighbours are free again.
static void Dissolve(Call& call, const Team& team) {
    const std::int64_t id = team.id;
    // Those who still wait get back the time from before they asked, so an earlier wait goes on.
    // SQL reads the old values for the whole statement, so updated receives updated_before
    // although that is emptied in the same step.
    call.database.Run("UPDATE members SET status = 0, updated = updated_before, updated_before = '' "
                      "WHERE team = ? AND status = 100",
                      {id});
    // Members lose their date altogether, and without one MustWait is false: they can join another
    // team at once.
    call.database.Run("UPDATE members SET status = 0, is_leader = 0, updated = '' WHERE team = ? AND status = 1", {id});
    // The lines and requests go by the team's number, and the team's own row goes last.
    for (const char* statement : {"DELETE FROM team_lines WHERE team = ?", "DELETE FROM team_helps WHERE team = ?",
                                  "DELETE FROM teams WHERE id = ?"})
        call.database.Run(statement, {id});
}

// Those who will be gone soon come last.
static std::vector<Member> PlayersIn(Call& call, int team) {
    std::vector<Member> players = Member::AllOf(call, team);
    std::erase_if(players, [&](const Member& one) { return one.status != Member::IN_TEAM || one.IsNeighbour(call); });
    // The partition is stable, so both groups stay in the order of joining. If A is being deleted
    // and B and C joined later, the result is B, C, A, and the front is the best one to lead.
    std::ranges::stable_partition(players, [&](const Member& one) { return !one.IsBeingDeleted(call); });
    return players;
}

void Team::PassLeadOn(Call& call, std::string_view leader) {
    Member member = Member::Of(call, leader);
    if (member.status != Member::IN_TEAM || !member.isLeader) return;
    // A player who leads is in this list too, so it has a front.
    Member next = PlayersIn(call, member.team).front();
    // If the first one is being deleted, all of them are, and nobody better is there. If the
    // leader comes first, the lead stays where it is.
    if (next.userId == member.userId || next.IsBeingDeleted(call)) return;
    member.isLeader = false;
    // The old leader is saved before the new one, so the table doesn't have two leaders in
    // between.
    member.Save(call);
    next.isLeader = true;
    next.Save(call);
}

void Team::LetGo(Call& call, Member member, bool isRemoved, std::int64_t time) const {
    constexpr const char* HAS_LEFT = "2";
    constexpr const char* WAS_REMOVED = "3";
    WriteLine(call, member, CHANGE, isRemoved ? WAS_REMOVED : HAS_LEFT, time);
    // Takes note of the lead and clears it in one step, since the row stays after leaving and must
    // not keep it.
    const bool wasLeader = std::exchange(member.isLeader, false);
    member.status = Member::NONE;
    // MustWait counts the hours from this time.
    member.updated = DateTime::FromUnixMilliseconds(double(time)).ToText();
    member.Save(call);
    // A request that is gone would stay on the others' screens; a full one disappears.
    call.database.Run("UPDATE team_helps SET slots = '0:0,0:0,0:0,0:0,0:0' WHERE team = ? AND asker = ?",
                      {id, member.userId});

    // Read after the save, so whoever has just left isn't among them and can't be given the lead
    // again.
    std::vector<Member> left = PlayersIn(call, id);
    // A team of neighbours stays without players, and then nobody is given the lead.
    if (left.empty() && !isNeighbours) return Dissolve(call, *this);
    if (!wasLeader || left.empty()) return;
    // Unlike in PassLeadOn, somebody who is being deleted can get the lead here when no other
    // player is left, or the team would have no leader.
    left.front().isLeader = true;
    left.front().Save(call);
}

void Team::WriteLine(Call& call, const Member& member, ELine type, std::string_view content, std::int64_t time) const {
    // MAX gives a row even when the team has no lines yet, with nothing in it, so both the row and
    // its text are tested.
    const auto last = call.database.First("SELECT MAX(created) FROM team_lines WHERE team = ?", {id});
    // A line is at least a millisecond later than the last one. After a line at 5000, one for 4990
    // is stored at 5001, while one for 6000 keeps its time.
    const std::int64_t earliest = last && !last->empty() ? std::stoll(*last) + 1 : 0;
    // The name and picture are copied into the line, so it shows them as they were at the time of
    // writing.
    call.database.Run("INSERT INTO team_lines (team, user_id, nickname, img_url, img_id, type, content, created) "
                      "VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                      {id, member.userId, member.nickname, member.picture, member.showsPicture, type, content,
                       std::max(time, earliest)});
}

}  // namespace Local
