// Finding a team, founding one, leading it, leaving it. Rights are those of the stored membership.

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Inbox.h"
#include "localserver/Neighbour.h"
#include "localserver/Promise.h"
#include "localserver/Tables.h"
#include "localserver/TeamHelp.h"
#include "localserver/TeamNeighbours.h"
#include "localserver/Words.h"

namespace Local {

namespace {

constexpr int MOST_RECOMMENDED = 10;
constexpr int MOST_FOUND = 50;
constexpr int MOST_RANKED = 100;
constexpr int EMBLEMS = 10;
constexpr const char* SEEN = "team_seen";  // a record: when the player last saw each kind of news, in ms
constexpr const char* NEW_APPLICANT = "team_notice_join";
constexpr const char* NEW_REQUEST = "team_notice_heart";

[[noreturn]] void Refuse(const char* reason) { throw Refusal{Refusal::NOT_ALLOWED, reason}; }

Member Self(Call& call) { return Member::Of(call, call.Caller().userId); }

std::int64_t TimeOf(const std::string& date) {
    const auto parsed = DateTime::Parse(date);
    return parsed ? std::int64_t(parsed->UnixMilliseconds()) : 0;
}

// What the game is told

void SendNews(Call& call) {
    const Member self = Self(call);
    const Json seen = call.Caller().Collection(SEEN);
    bool hasApplicant = false, hasRequest = false;
    if (self.status == Member::IN_TEAM) {
        for (const Member& member : Member::AllOf(call, self.team))
            hasApplicant |= self.isLeader && member.IsWaitingFor(self.team) &&
                            TimeOf(member.created) + 999 >= seen[NEW_APPLICANT].AsLong();  // dates have no fraction
        for (const TeamHelp& help : TeamHelp::AllOf(call, self.team))
            hasRequest |= help.asker != self.userId && !help.IsFull() && !help.IsFrom(self.userId) &&
                          help.created > seen[NEW_REQUEST].AsLong();
    }
    call.Answer("team_notice",
                Json::Object().Set(NEW_APPLICANT, hasApplicant ? 1 : 0).Set(NEW_REQUEST, hasRequest ? 1 : 0));
}

// All of it each time. An empty text clears the game's copy.
void SendMembership(Call& call) {
    const Member self = Self(call);
    const auto team = self.status == Member::IN_TEAM ? Team::Find(call, self.team) : std::nullopt;
    Json members = Json::Array();
    if (team)
        for (const Member& member : Member::AllOf(call, team->id))
            if (member.status == Member::IN_TEAM || self.isLeader) members.Add(member.ToJson(call));
    call.Answer("my_team_user_info", self.ToJson(call));
    call.Answer("my_team_info", team ? team->ToJson(call) : Json(""));
    call.Answer("my_team_user_info_list", members);
    call.Answer("team_last_ask_tm", std::to_string(TeamHelp::LastAsked(call, self.userId)));
    SendNews(call);
}

void ReadMembership(Call& call) {
    Promise::KeepDue(call);
    SendMembership(call);
}

void ReadNews(Call& call) {
    Promise::KeepDue(call);
    SendNews(call);
}

void TurnNewsOff(Call& call) {
    const std::string flag = call.Text("flag");
    if (flag == NEW_APPLICANT || flag == NEW_REQUEST)
        call.Caller().Write(SEEN, call.Caller().Collection(SEEN).Set(flag, call.Milliseconds()));
    SendNews(call);
}

// Looking for a team

void ReadTeam(Call& call) {
    const auto team = Team::Find(call, int(call.Number("team_id")));
    Json members = Json::Array();
    if (team)
        for (const Member& member : Member::AllOf(call, team->id))
            if (member.status == Member::IN_TEAM) members.Add(member.ToJson(call));
    call.Answer("team_info", team ? team->ToJson(call) : Json(""));
    call.Answer("team_user_info_list", members);
}

void Recommend(Call& call) {
    const int level = Self(call).Level(call);
    std::vector<Team> teams = Team::All(call);
    std::erase_if(teams, [&](const Team& team) { return team.minLevel > level || !team.HasRoom(call); });
    std::ranges::stable_partition(teams, [](const Team& team) { return team.isOpen; });
    Json list = Json::Array();
    for (const Team& team : teams)
        if (list.Count() < MOST_RECOMMENDED) list.Add(team.ToJson(call));
    call.Answer("team_info_list", list);
}

void Search(Call& call) {
    const std::string keyword = Text::ToLower(call.OptionalText("keyword"));
    Json list = Json::Array();
    for (const Team& team : Team::All(call))
        if (list.Count() < MOST_FOUND && Text::Contains(Text::ToLower(team.ShownName(call)), keyword))
            list.Add(team.ToJson(call));
    call.Answer("team_info_list", list);
}

// The game orders equal teams by their ids too.
void Rank(Call& call) {
    std::vector<std::pair<int, Json>> teams;
    for (const Team& team : Team::All(call)) {
        const Json json = team.ToJson(call);
        teams.emplace_back(json["level"].AsInt() + json["r2_point"].AsInt(), json);
    }
    std::ranges::stable_sort(teams, std::greater(), [](const auto& team) { return team.first; });

    Json best = Json::Array(), own = "";
    for (std::size_t i = 0; i < teams.size(); ++i) {
        const Json& team = teams[i].second;
        Json row = Json::Object().Set("rank", i + 1);
        for (const char* field : {"id", "name", "emblem", "member_count", "max_count", "level", "r2_point"})
            row.Set(field, team[field]);
        if (i < MOST_RANKED) best.Add(row);
        if (call.Has("team_id") && team["id"].AsInt() == call.Number("team_id")) own = row;
    }
    call.Answer("team_rank_info_list", best);
    call.Answer("team_rank_info", own);
}

bool IsNameFree(Call& call, const std::string& name) {
    const std::string wanted = Text::ToLower(name);
    return std::ranges::none_of(Team::All(call), [&](const Team& team) { return Text::ToLower(team.name) == wanted; });
}

void CheckName(Call& call) {
    const std::string name = call.OptionalText("name");
    call.Answer("can_use", Words::IsFitName(call.tables, name) && IsNameFree(call, name));
}

// Coming and going

void TakeProfile(Call& call, Member& self) {
    self.nickname = call.Text("nickname");
    if (!Words::IsFitName(call.tables, self.nickname)) Refuse("nobody can be called that");
    self.showsPicture = call.Number("img_id") == 1;
    self.picture = self.showsPicture ? call.Caller().Record("user_profile")["img_url"].AsText() : "";
}

void TakeSettings(Call& call, Team& team) {
    const int lowest = Team::Setting(call, "join_min_level", 40);
    team.emblem = std::clamp(int(call.Number("emblem")), 1, EMBLEMS);
    team.isOpen = call.Number("is_open") == 1;
    team.minLevel = std::max(int(call.Number("min_level")), lowest);
    team.intro = call.OptionalText("intro");
    if (!Words::IsFitText(call.tables, team.intro)) Refuse("the introduction can't be shown");
}

// Gives it its id.
void Enter(Call& call, Team& team) {
    team.created = team.updated = call.now.ToText();
    team.id = std::stoi(*call.database.First(
        "INSERT INTO teams (name, is_neighbours, created, updated) VALUES (?1, ?2, ?3, ?3) RETURNING id",
        {team.name, team.isNeighbours, team.created}));
    team.Save(call);
}

void Found(Call& call) {
    Member self = Self(call);
    if (self.status == Member::IN_TEAM) Refuse("the player has a team");
    Team team;
    team.name = call.Text("name");
    if (!Words::IsFitName(call.tables, team.name) || !IsNameFree(call, team.name)) Refuse("the name can't be used");
    TakeSettings(call, team);
    TakeProfile(call, self);
    call.Spend(Goods{Goods::CASH, 0, Team::Setting(call, "make_team_price", 1000)});

    Enter(call, team);
    self.isLeader = true;
    team.TakeIn(call, self, call.Milliseconds());
    TeamNeighbours::JoinLater(call, team);
    SendMembership(call);
}

void ChangeSettings(Call& call) {
    Team team = Team::LedByCaller(call);
    TakeSettings(call, team);
    team.updated = call.now.ToText();
    team.Save(call);
    SendMembership(call);
}

// Asking another team takes the earlier question back, and no question changes how long the player has to wait.
void Join(Call& call) {
    const auto team = Team::Find(call, int(call.Number("team_id")));
    Member self = Self(call);
    if (!team) throw Refusal{Team::GONE, "there is no such team"};
    if (self.IsIn(team->id)) return SendMembership(call);  // the answer was lost
    if (self.status == Member::IN_TEAM) Refuse("the player has another team");
    if (self.Level(call) < team->minLevel) Refuse("the player's level is too low");
    if (!team->HasRoom(call)) throw Refusal{Team::IS_FULL, "the team is full"};
    if (self.MustWait(call)) Refuse("the player has left a team a short while ago");

    TakeProfile(call, self);
    if (team->isOpen) team->TakeIn(call, self, call.Milliseconds());
    else {
        if (self.status == Member::NONE) self.updatedBeforeAsking = self.updated;
        self.team = team->id;
        self.status = Member::WAITING;
        self.created = self.updated = call.now.ToText();
        self.Save(call);
        TeamNeighbours::ConsiderRequest(call, *team, self);
    }
    SendMembership(call);
}

void TakeBackRequest(Call& call, Member member) {
    member.status = Member::NONE;
    member.updated = std::exchange(member.updatedBeforeAsking, "");
    member.Save(call);
}

void Withdraw(Call& call) {
    const Member self = Self(call);
    if (self.status == Member::WAITING) TakeBackRequest(call, self);
    else if (self.status == Member::IN_TEAM) Team::OfCaller(call).LetGo(call, self, false, call.Milliseconds());
    SendMembership(call);
}

// Leading

// Neighbours who were turned away don't come back.
void TurnAway(Call& call, const Team& team, const Member& member, int kind) {
    if (member.IsNeighbour(call)) {
        call.database.Run("INSERT OR IGNORE INTO team_turned_away (team, user_id) VALUES (?, ?)",
                          {team.id, member.userId});
        return;
    }
    Json message = Json::Object().Set("m_type", kind).Set("team_id", team.id).Set("team_name", team.ShownName(call));
    Inbox::Send(call, member.userId, message.Set("emblem", team.emblem), call.Milliseconds());
}

// Whoever has gone meanwhile is passed over, and the list that comes back shows it.
void Remove(Call& call) {
    const Team team = Team::LedByCaller(call);
    const Member target = Member::Of(call, call.Text("tgt_user_id"));
    if (target.userId == call.Caller().userId) Refuse("leaders can't remove themselves");
    if (target.IsIn(team.id)) {
        team.LetGo(call, target, true, call.Milliseconds());
        TurnAway(call, team, target, Inbox::TEAM_REMOVED);
    }
    SendMembership(call);
}

void Approve(Call& call) {
    const Team team = Team::LedByCaller(call);
    const Member target = Member::Of(call, call.Text("tgt_user_id"));
    if (target.IsWaitingFor(team.id)) {
        if (!team.HasRoom(call)) throw Refusal{Team::IS_FULL, "the team is full"};
        team.TakeIn(call, target, call.Milliseconds());
    }
    SendMembership(call);
}

void Reject(Call& call) {
    const Team team = Team::LedByCaller(call);
    const Member target = Member::Of(call, call.Text("tgt_user_id"));
    if (target.IsWaitingFor(team.id)) {
        TakeBackRequest(call, target);
        TurnAway(call, team, target, Inbox::TEAM_REJECTED);
    }
    SendMembership(call);
}

// The gift for the first team. The game asks until it has shown it.
void TakeGift(Call& call) {
    const bool isTaken = bool(call.Caller().Record("team_gift")), isDue = Self(call).status == Member::IN_TEAM;
    call.Answer("success", isTaken || isDue);
    if (!isTaken && !isDue) return;
    const Json gift = call.tables.Row("team", "key", "first_join_team_reward");
    call.Reward(gift ? gift["value"].View() : "1:0:500", !isTaken);
    if (!isTaken) call.Caller().Write("team_gift", Json::Object().Set("time", call.now.ToText()));
}

// Comes with a cleared stage, and is never refused: the game would send the same batch for ever, and the player may
// have been removed while playing. Levels are worked out from the stages, so an ordinary clear adds nothing.
void AddScore(Call& call) {
    Member self = Self(call);
    const std::int64_t points = Text::ParseLong(call.OptionalText("point")).value_or(0);
    const bool isOwnTeam = self.IsIn(Text::ParseInt(call.OptionalText("team_id")).value_or(0));
    if (call.OptionalText("type") != "zaruzuzid" || !isOwnTeam || points <= 0) return;
    self.icyPoints += int(std::min<std::int64_t>(points, 1000));
    self.Save(call);
}

// The neighbours' teams

void FoundNeighboursTeams(Call& call) {
    for (const Json row : call.tables.OwnRows("teams").Items()) {
        const std::string name = row["name"].AsText();
        if (!IsNameFree(call, name)) continue;
        Team team;
        team.name = name;
        team.emblem = row["emblem"].AsInt();
        team.isOpen = row["is_open"].AsInt() == 1;
        team.minLevel = row["min_level"].AsInt();
        team.intro = row["intro"].WriteCompact();
        team.isNeighbours = true;
        Enter(call, team);

        bool hasLeader = false;
        for (const Neighbour& neighbour : Neighbour::All(call.tables)) {
            if (neighbour.team != name) continue;
            Member member = Member::Of(call, neighbour.userId);
            TeamNeighbours::Introduce(member, neighbour);
            member.isLeader = !std::exchange(hasLeader, true);
            member.team = team.id;
            member.status = Member::IN_TEAM;
            member.created = member.updated = team.created;
            member.Save(call);
        }
    }
}

void ForgetMember(Call& call, const Player& deleted) {
    const Member member = Member::Of(call, deleted.userId);
    if (const auto team = member.status == Member::IN_TEAM ? Team::Find(call, member.team) : std::nullopt)
        team->LetGo(call, member, false, call.Milliseconds());
}

const Feature TEAMS{{
                        {"team", ReadMembership},
                        {"team/notice", ReadNews},
                        {"team/noticeoff", TurnNewsOff},
                        {"team/team", ReadTeam, Feature::ANYBODY},
                        {"team/recommendteam", Recommend},
                        {"team/searchteam", Search, Feature::ANYBODY},
                        {"team/rank", Rank, Feature::ANYBODY},
                        {"team/checkname", CheckName, Feature::ANYBODY},
                        {"team/maketeam", Found},
                        {"team/changeteaminfo", ChangeSettings},
                        {"team/jointeam", Join},
                        {"team/withdrawteam", Withdraw},
                        {"team/memberkick", Remove},
                        {"team/memberapproval", Approve},
                        {"team/memberreject", Reject},
                        {"team/reward", TakeGift},
                        {"team/incscore", AddScore},
                    },
                    R"(
    CREATE TABLE IF NOT EXISTS teams (
        id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL, emblem INTEGER NOT NULL DEFAULT 1,
        is_open INTEGER NOT NULL DEFAULT 1, min_level INTEGER NOT NULL DEFAULT 0, intro TEXT NOT NULL DEFAULT '',
        help_count INTEGER NOT NULL DEFAULT 0, is_neighbours INTEGER NOT NULL DEFAULT 0,
        created TEXT NOT NULL, updated TEXT NOT NULL);
    CREATE TABLE IF NOT EXISTS members (
        user_id TEXT PRIMARY KEY, team INTEGER NOT NULL, status INTEGER NOT NULL, is_leader INTEGER NOT NULL,
        nickname TEXT NOT NULL, img_url TEXT NOT NULL, img_id INTEGER NOT NULL, help_count INTEGER NOT NULL,
        icy_points INTEGER NOT NULL, created TEXT NOT NULL, updated TEXT NOT NULL, updated_before TEXT NOT NULL);
    CREATE INDEX IF NOT EXISTS members_by_team ON members (team);
    CREATE TABLE IF NOT EXISTS team_turned_away (
        team INTEGER NOT NULL, user_id TEXT NOT NULL, PRIMARY KEY (team, user_id));
)",
                    {.begin = FoundNeighboursTeams, .forget = ForgetMember, .ofPlayers = {"members", "team_lines"}}};

}  // namespace

}  // namespace Local
