// Who is who: a platform account leads to a player id, and the login to a user id that is bound to one device.

#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Durations.h"
#include "localserver/Feature.h"
#include "localserver/Inbox.h"
#include "localserver/StoredTimes.h"
#include "localserver/Tables.h"
#include "localserver/Team.h"
#include "localserver/Uploads.h"

namespace Local {

namespace {

// The login of a developer's scene names no player id. Its device then counts as an account of this platform.
constexpr std::string_view BARE_DEVICE = "DEVICE";

constexpr std::int64_t TIME_UNTIL_DELETION = 7 * DAY;  // so long the player can call it off

// Players

// Random, so that files left from a deleted database match nobody.
std::string UnusedId(Call& call) {
    constexpr int SMALLEST = 100'000'000, LIMIT = 2'000'000'000;
    for (;;) {
        const std::string id = std::to_string(call.random.Int(SMALLEST, LIMIT));
        if (!Player::WithUserId(call.database, id) && !Player::WithPlayerId(call.database, id)) return id;
    }
}

Player NewPlayer(Call& call, const std::string& playerId) {
    const Player player = Player::Add(call.database, UnusedId(call), playerId, call.now.ToText());
    Json attributes = Json::Object();
    attributes.Set("cash", 0).Set("star", 0).Set("tie", 0);
    attributes.Set("heart", call.tables.Setting("heart_max").AsInt()).Set("heart_last_changed", call.Milliseconds());
    player.Write("user_attr", attributes);
    player.Write("user_data", Json::Object().Set("msg_blocked", 0).Set("push_disabled", 0));
    player.Write("agree_per_user", Json::Object().Set("id", player.userId).Set("updated", ""));
    player.Write("stage_info", Json::Object().Set("current_stage", 1).Set("current_episode", 1));
    player.Write("episode_hvn_set", "1", Json::Object().Set("id", 1).Set("area", 1));
    return player;
}

bool IsDeletionDue(const Call& call, const Player& player) {
    return player.status == Player::BEING_DELETED && call.Milliseconds() >= player.Record("deletion")["due"].AsLong();
}

// Their accounts are free again: each joins the town in which it is linked next.
void Delete(Call& call, const Player& player) {
    for (const Feature* feature : Feature::All()) {
        if (feature->hooks.forget) feature->hooks.forget(call, player);
        for (const std::string& table : feature->hooks.ofPlayers)
            call.database.Run(("DELETE FROM " + table + " WHERE user_id = ?").c_str(), {player.userId});
    }
    call.database.Run("DELETE FROM links WHERE player_id = ?", {player.playerId});
    player.Delete();
}

// Also those who never come back.
void DeleteAllDue(Call& call) {
    for (const auto& row :
         call.database.Run("SELECT user_id FROM players WHERE status = ?", {std::int64_t(Player::BEING_DELETED)}))
        if (const auto player = Player::WithUserId(call.database, row[0]); player && IsDeletionDue(call, *player))
            Delete(call, *player);
}

// Their ids are in every game that has them as friends.
void RefuseNeighbour(Call& call, std::string_view playerId) {
    const auto player = Player::WithPlayerId(call.database, playerId);
    if (player && player->status == Player::NEIGHBOUR)
        throw Refusal{Refusal::NOT_ALLOWED, "nobody can be one of the neighbours"};
}

// An unknown id is kept for the new player: a game that is answered with another one returns to its title.
// So is that of a deleted player.
Player FindOrAddPlayer(Call& call, const std::string& playerId) {
    DeleteAllDue(call);
    const auto known = Player::WithPlayerId(call.database, playerId);
    return known ? *known : NewPlayer(call, playerId);
}

// Devices

// Friends know a player's id, which opens nothing yet. It takes the device that they play on, or another on which one
// of their accounts was named.
bool IsDeviceOf(const Call& call, const Player& player) {
    return player.device == call.device ||
           call.database.First("SELECT 1 FROM known_devices WHERE device = ? AND player_id = ?",
                               {call.device, player.playerId});
}

void RefuseStranger(const Call& call, const std::optional<Player>& player) {
    if (player && !IsDeviceOf(call, *player))
        throw Refusal{Refusal::NOT_SIGNED_IN, "no account of that player was named on this device"};
}

void KnowDevice(Call& call, const std::string& playerId) {
    call.database.Run("INSERT OR IGNORE INTO known_devices (device, player_id) VALUES (?, ?)", {call.device, playerId});
}

// Accounts

// A known account keeps its player. A new one joins the wanted player, or gets a player id of its own.
std::string PlayerIdOf(Call& call, std::string_view platform, std::string_view account, const std::string& wanted) {
    if (const auto linked = call.database.First("SELECT player_id FROM links WHERE platform = ? AND account = ?",
                                                {platform, account})) {
        KnowDevice(call, *linked);
        return *linked;
    }
    const std::string playerId = wanted.empty() ? UnusedId(call) : wanted;
    RefuseStranger(call, Player::WithPlayerId(call.database, playerId));
    KnowDevice(call, playerId);
    call.database.Run("INSERT INTO links (platform, account, player_id, country, created) VALUES (?, ?, ?, ?, ?)",
                      {platform, account, playerId, call.OptionalText("country"), call.now.ToText()});
    return playerId;
}

void LinkAccount(Call& call) {
    const std::string playerId =
        PlayerIdOf(call, call.Text("platform"), call.Text("platform_id"), call.OptionalText("server_pid"));
    RefuseNeighbour(call, playerId);
    const bool isNew = !Player::WithPlayerId(call.database, playerId);
    if (isNew) NewPlayer(call, playerId);
    call.Answer("server_platform_info", Json::Object().Set("server_pid", playerId).Set("new_user", isNew));
}

// A guest's links go only when an account leads to the town, or the town goes too. Of the guest's two names a start
// asks for the first, so the second by itself is no way back.
void Unlink(Call& call, const Player& player, const std::string& platform) {
    const bool hasAccount = call.database
                                .First("SELECT 1 FROM links WHERE player_id = ? AND platform != ? "
                                       "AND platform NOT IN ('QOR_GUEST', 'PARLO')",
                                       {player.playerId, platform})
                                .has_value();
    if (hasAccount || player.status == Player::BEING_DELETED)
        call.database.Run("DELETE FROM links WHERE player_id = ? AND platform = ?", {player.playerId, platform});
}

// Whoever takes an account over from another device unlinks their guest before they have moved. They ask again later. A
// town that is about to go lets every device go.
void ListAccounts(Call& call) {
    const std::string playerId = call.Text("server_pid");
    RefuseNeighbour(call, playerId);
    const auto player = Player::WithPlayerId(call.database, playerId);
    if (!player || !IsDeviceOf(call, *player)) return call.Answer("vxp_platform_list", Json::Array());
    const bool isHere = player->device == call.device || player->device.empty();
    if (call.Has("del_platform") && (isHere || player->status == Player::BEING_DELETED))
        Unlink(call, *player, call.Text("del_platform"));

    Json accounts = Json::Array();
    for (const auto& link : call.database.Run(
             "SELECT id, platform, account, country, created FROM links WHERE player_id = ? ORDER BY id", {playerId})) {
        Json account = Json::Object();
        account.Set("id", link[0]).Set("platform", link[1]).Set("platform_id", link[2]).Set("server_pid", playerId);
        accounts.Add(account.Set("country", link[3]).Set("created", link[4]));
    }
    call.Answer("vxp_platform_list", accounts);
}

// Accounts that no player has are left out.
void FindPlayers(Call& call) {
    Json players = Json::Object();
    for (const std::string& account : call.List("platform_ids"))
        if (const auto playerId = call.database.First("SELECT player_id FROM links WHERE platform = ? AND account = ?",
                                                      {call.Text("platform"), account}))
            players.Set(account, Json::Object().Set("server_pid", *playerId));
    call.Answer("server_platform_info_set", players);
}

// The login, and leaving for good

Player PlayerWhoLogsIn(Call& call) {
    const std::string playerId =
        call.Has("platform_id") ? call.Text("platform_id") : PlayerIdOf(call, BARE_DEVICE, call.device, "");
    RefuseNeighbour(call, playerId);
    return FindOrAddPlayer(call, playerId);
}

// For whoever comes back after some days: a while of endless hearts, to be taken soon.
void WelcomeBack(Call& call, const Player& player) {
    constexpr std::int64_t DAYS_AWAY = 3;
    constexpr std::int64_t DAYS_TO_TAKE_IT = 7;
    const std::int64_t lastPlayed = player.Record("user_data")["sess_tm"].AsLong() * 1000;
    if (lastPlayed == 0 || call.Milliseconds() - lastPlayed < DAYS_AWAY * DAY) return;
    Json gift = Json::Object().Set("m_type", Inbox::WELCOME_BACK).Set("item_ids", "3:20003:1");
    Inbox::Send(call, player.userId, gift.Set("expire", call.Milliseconds() + DAYS_TO_TAKE_IT * DAY),
                call.Milliseconds());
}

// For those whom they overtake in a ranking: a message has to suit their language and time of day. Each rival gets
// them, so they are as short as a sound game's.
Json FactsAbout(const Call& call) {
    constexpr int LONGEST = 20;  // characters
    const auto cut = [](const std::string& text) { return Text::Cut(text, 0, LONGEST); };
    return Json::Object().Set("lang", cut(call.Text("lang"))).Set("tz", cut(call.OptionalText("tz_offset")));
}

// The login comes before the upload of what was played offline. So it carries the attributes, for the log's index, and
// the flags, for the world, but no other progress: an old "stage_info" would make the game book its last clear again.
void Enter(Call& call, Player& player) {
    KnowDevice(call, player.playerId);  // it may come back when another one has taken its place
    StoredTimes::Correct(call, player);
    WelcomeBack(call, player);
    // By this the game tells whether its last upload was booked. Those of other devices say nothing about that.
    const std::int64_t lastIndex = UploadsOf(player, call.device).lastIndex;
    player.Write("user_attr", player.Collection("user_attr").Set("tie", lastIndex > 0 ? lastIndex + 1 : 0));
    player.Write("user_data", player.Collection("user_data").Set("sess_tm", call.Milliseconds() / 1000));
    if (call.Has("lang")) player.Write("client", FactsAbout(call));
    for (const char* collection : {"user_attr", "user_flag_set", "user_data"})
        call.Answer(collection, player.Collection(collection));
}

// Whoever is bound to another device learns that, and nothing else: with its id one could play as them.
void Welcome(Call& call, Player player) {
    call.Answer("registered", player.device.empty());
    if (player.device.empty()) {
        player.device = call.device;
        UploadsOf(player, call.device).MoveHere();
    }
    player.Save();
    const bool isHere = player.device == call.device;
    if (isHere) Enter(call, player);

    if (call.Has("v_s")) call.AnswerWithTables(call.Object("v_s"));
    Json info = Json::Object().Set("id", player.userId).Set("platform_id", player.playerId);
    info.Set("device_id", isHere ? player.device : "another device");
    if (!isHere) UploadsOf(player, call.device).Tell(info);
    call.Answer("user_info", info.Set("status", player.status).Set("created", player.created));
    call.Answer("maintenance_list", Json::Array());
}

void LogIn(Call& call) { Welcome(call, PlayerWhoLogsIn(call)); }

// Moves the player to this device. From the device on which they are it calls off the deletion of their account, once
// the title has asked.
void LogInAnew(Call& call) {
    Player player = PlayerWhoLogsIn(call);
    if (!player.device.empty()) RefuseStranger(call, player);
    const bool isMoved = !player.device.empty() && player.device != call.device;
    if (isMoved) {
        UploadsOf(player, player.device).MoveAway();
        player.device = call.device;
        UploadsOf(player, call.device).MoveHere();
    } else {
        player.status = Player::NORMAL;
    }
    Welcome(call, player);
    call.Answer("device_id_updated", isMoved);
}

void Unregister(Call& call) {
    auto player = Player::WithPlayerId(call.database, call.Text("platform_id"));
    if (!player || player->device != call.device)
        throw Refusal{Refusal::NOT_SIGNED_IN, "this device is not signed in as that player"};
    player->status = Player::BEING_DELETED;
    player->Save();
    player->Write("deletion", Json::Object().Set("due", call.Milliseconds() + TIME_UNTIL_DELETION));
    Team::PassLeadOn(call, player->userId);
    call.Answer("success", true);
}

const Feature LOGIN{{
                        {"vxp/platform", LinkAccount, Feature::ANYBODY},
                        {"vxp/platform/list", ListAccounts, Feature::ANYBODY},
                        {"vxp/server/pid", FindPlayers, Feature::ANYBODY},
                        {"init", LogIn, Feature::ANYBODY},
                        {"init/re", LogInAnew, Feature::ANYBODY},
                        {"register/un", Unregister, Feature::ANYBODY},
                    },
                    R"(
    CREATE TABLE IF NOT EXISTS links (
        id INTEGER PRIMARY KEY, platform TEXT NOT NULL, account TEXT NOT NULL, player_id TEXT NOT NULL,
        country TEXT, created TEXT, UNIQUE (platform, account));
    CREATE TABLE IF NOT EXISTS known_devices (
        device TEXT NOT NULL, player_id TEXT NOT NULL, PRIMARY KEY (device, player_id));
)",
                    {.begin = DeleteAllDue}};

}  // namespace

}  // namespace Local
