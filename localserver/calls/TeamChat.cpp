// The chat of a team, and the requests for hearts between its lines.

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Durations.h"
#include "localserver/Feature.h"
#include "localserver/Neighbour.h"
#include "localserver/Promise.h"
#include "localserver/Tables.h"
#include "localserver/TeamHelp.h"
#include "localserver/TeamNeighbours.h"
#include "localserver/Words.h"

namespace Local {

namespace {

constexpr std::int64_t LINES_AT_FIRST = 50;
constexpr const char* THANKS_FOR_A_HEART = "1:0:20";

Json WithWriter(const std::string& user, int team, const std::string& name, const std::string& picture,
                const std::string& showsPicture) {
    Json json = Json::Object().Set("user_id", user).Set("team_id", team).Set("nickname", name);
    return json.Set("img_url", picture).Set("img_id", showsPicture);
}

// The lines after one, or the newest.
void SendLines(Call& call, const Team& team) {
    const std::int64_t last = Text::ParseLong(call.OptionalText("last_id")).value_or(0);
    Json lines = Json::Object();
    for (const auto& row :
         call.database.Run("SELECT * FROM (SELECT id, user_id, nickname, img_url, img_id, type, content, created FROM "
                           "team_lines WHERE team = ? AND id > ? ORDER BY id DESC LIMIT ?) ORDER BY id",
                           {team.id, last, last > 0 ? -1 : LINES_AT_FIRST})) {
        Json line =
            WithWriter(row[1], team.id, Neighbour::ShownName(call, row[1], row[2]), row[3], row[4]).Set("id", row[0]);
        lines.Set(row[0], line.Set("type", row[5]).Set("content", row[6]).Set("created", row[7]));
    }
    call.Answer("team_chat_info_set", lines);
    call.Answer("team_chat_force_clear", false);
}

void SendHelps(Call& call, const Team& team) {
    Json helps = Json::Object();
    for (const TeamHelp& help : TeamHelp::AllOf(call, team.id)) {
        const Member asker = Member::Of(call, help.asker);
        Json json =
            WithWriter(asker.userId, team.id, asker.ShownName(call), asker.picture, asker.showsPicture ? "1" : "0");
        json.Set("created", help.created).Set("updated", help.updated);
        for (std::size_t i = 0; i < help.slots.size(); ++i) json.Set("slot" + std::to_string(i + 1), help.slots[i]);
        helps.Set(help.asker, json);
    }
    call.Answer("team_help_info_set", helps);
}

void ReadLines(Call& call) {
    Promise::KeepDue(call);
    const Team team = Team::OfCaller(call);
    if (call.OptionalText("last_id") == "0") TeamNeighbours::GreetDaily(call, team);
    SendLines(call, team);
}

void ReadHelps(Call& call) {
    Promise::KeepDue(call);
    SendHelps(call, Team::OfCaller(call));
}

void Write(Call& call) {
    const Team team = Team::OfCaller(call);
    const bool isTyped = call.Number("type") == Team::TYPED;
    std::string content = call.Text("content");
    if (isTyped) content = Words::Clean(call.tables, content);
    else if (!call.tables.Row("team_chat_macro", "id", content))
        throw Refusal{Refusal::BAD_ARGUMENT, "there is no such line"};

    team.WriteLine(call, Member::Of(call, call.Caller().userId), isTyped ? Team::TYPED : Team::READY_MADE, content,
                   call.Milliseconds());
    TeamNeighbours::Answer(call, team, isTyped ? "" : content);
    SendLines(call, team);
}

// Too early, it only tells how things stand.
void Ask(Call& call) {
    const Team team = Team::OfCaller(call);
    const std::string& user = call.Caller().userId;
    const std::int64_t interval = Team::Setting(call, "heart_ask_cool_time", 480) * MINUTE;
    if (call.Milliseconds() - TeamHelp::LastAsked(call, user) >= interval) {
        TeamHelp::Ask(call, team, user, call.Milliseconds());
        TeamNeighbours::Help(call, team);
    }
    call.Answer("team_last_ask_tm", std::to_string(TeamHelp::LastAsked(call, user)));
    SendHelps(call, team);
}

// A heart that was given already earns nothing more, and no error: its answer was lost.
void Offer(Call& call) {
    call.ActAs("sender_id");
    const Team team = Team::OfCaller(call);
    const std::string& user = call.Caller().userId;
    const std::string asker = call.Text("receiver_id");
    auto help = TeamHelp::Find(call, team.id, asker);
    Json rewards = Json::Array();
    if (asker == user) throw Refusal{Refusal::NOT_ALLOWED, "nobody can answer their own request"};
    if (help && !help->IsFrom(user)) {
        if (help->IsFull()) throw Refusal{Team::HELP_IS_FULL, "others were faster"};
        help->Give(call, team, Member::Of(call, user), call.Milliseconds());
        call.Grant(THANKS_FOR_A_HEART);
        rewards.Add(Json::Object().Set("item_ids", THANKS_FOR_A_HEART).Set("reason", "team/chat/sendheart"));
    }
    call.Answer("reward_list", rewards);
}

const Feature TEAM_CHAT{{
                            {"teamchat", ReadLines},
                            {"teamchat/chat", Write},
                            {"teamchat/helpteam", ReadHelps},
                            {"teamchat/askhelp", Ask},
                            {"teamchat/offerhelp", Offer, Feature::ANYBODY},
                        },
                        R"(
    CREATE TABLE IF NOT EXISTS team_lines (
        id INTEGER PRIMARY KEY AUTOINCREMENT, team INTEGER NOT NULL, user_id TEXT NOT NULL, nickname TEXT NOT NULL,
        img_url TEXT NOT NULL, img_id INTEGER NOT NULL, type INTEGER NOT NULL, content TEXT NOT NULL,
        created INTEGER NOT NULL);
    CREATE INDEX IF NOT EXISTS team_lines_by_team ON team_lines (team, id);
    CREATE TABLE IF NOT EXISTS team_helps (
        team INTEGER NOT NULL, asker TEXT NOT NULL, created INTEGER NOT NULL, updated INTEGER NOT NULL,
        slots TEXT NOT NULL, PRIMARY KEY (team, asker));
)"};

}  // namespace

}  // namespace Local
