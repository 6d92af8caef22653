// The inbox, and the hearts that friends send each other.

#include <algorithm>

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Durations.h"
#include "localserver/Feature.h"
#include "localserver/Friends.h"
#include "localserver/Inbox.h"
#include "localserver/NeighbourlyHearts.h"
#include "localserver/Promise.h"
#include "localserver/Settlement.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

constexpr int INVITATION_REWARD = 58;
constexpr int HEARTS_WITHOUT_GOODS[] = {Inbox::HEART, INVITATION_REWARD, Inbox::ROYALE_HEART, Inbox::TEAM_HELP};
constexpr const char* ONE_HEART = "5:0:1";
constexpr const char* WELCOME_GIFT = "1:0:300,3:3011:1";  // coins and a hammer
constexpr std::int64_t CLOCK_SLACK = MINUTE;              // by which the game's clock may be ahead

void CountMessages(Call& call) {
    const auto counts = call.database.Run("SELECT COUNT(*), TOTAL(NOT is_read) FROM messages WHERE receiver = ?",
                                          {call.Caller().userId})[0];
    call.Answer("message_stat",
                Json::Object().Set("total_cnt", std::stoi(counts[0])).Set("unread_cnt", std::stoi(counts[1])));
}

bool IsExpired(const Call& call, const Json& message) {
    const std::int64_t expiry = message["expire"].AsLong();
    return expiry > 0 && expiry < call.Milliseconds();
}

// The first gift is there before the first look, so that the button has its sign.
void WelcomeNewPlayer(Call& call) {
    const Json welcomed = call.Caller().Record("welcome_gift");
    if (welcomed) return;
    call.Caller().Write("welcome_gift", Json::Object().Set("time", call.now.ToText()));
    Inbox::Send(call, call.Caller().userId, Json::Object().Set("m_type", Inbox::WELCOME).Set("item_ids", WELCOME_GIFT),
                call.Milliseconds());
}

void ReadCounts(Call& call) {
    Promise::KeepDue(call);
    Settlement::SettleDue(call);
    WelcomeNewPlayer(call);
    CountMessages(call);
}

void ListMessages(Call& call) {
    Promise::KeepDue(call);
    Settlement::SettleDue(call);
    WelcomeNewPlayer(call);
    NeighbourlyHearts::BringDaily(call);

    const std::string user = call.Caller().userId;
    Json messages = Json::Object();
    for (const auto& row : call.database.Run("SELECT id, json FROM messages WHERE receiver = ? ORDER BY id", {user})) {
        Json message = Json::Parse(row[1]);
        if (IsExpired(call, message)) call.database.Run("DELETE FROM messages WHERE id = ?", {row[0]});
        else messages.Set(row[0], message.Set("id", row[0]));
    }
    call.Answer("message_set", messages);
    if (call.Flag("reset_stat")) call.database.Run("UPDATE messages SET is_read = 1 WHERE receiver = ?", {user});
    CountMessages(call);
}

std::string GiftIn(const Json& message) {
    const bool isPlainHeart = std::ranges::count(HEARTS_WITHOUT_GOODS, message["m_type"].AsInt()) > 0;
    const std::string goods = message["item_ids"].AsText();
    return goods.empty() && isPlainHeart ? ONE_HEART : goods;
}

// One that is gone was accepted on another device, or by a request whose answer was lost, and pays nothing again. One
// whose time has run out stays until the next look, so that it is told as such each time.
void AcceptMessages(Call& call) {
    bool hasExpired = false;
    for (const std::string& id : call.List("msg_id")) {
        const std::string& user = call.Caller().userId;
        const auto json = call.database.First("SELECT json FROM messages WHERE id = ? AND receiver = ?", {id, user});
        const Json message = Json::Parse(json.value_or(""));
        if (message && IsExpired(call, message)) hasExpired = true;
        else if (message) {
            call.database.Run("DELETE FROM messages WHERE id = ? AND receiver = ?", {id, user});
            call.Grant(GiftIn(message));
        }
    }
    call.Answer("success", !hasExpired);
    call.AnswerWithGoods();
    CountMessages(call);
}

void DeleteMessage(Call& call) {
    call.database.Run("DELETE FROM messages WHERE id = ? AND receiver = ?",
                      {call.Text("msg_id"), call.Caller().userId});
    CountMessages(call);
}

// Notes the heart or request, unless there was one within the interval.
bool MaySend(Call& call, int kind, const std::string& receiver) {
    const bool isRequest = kind == Inbox::HEART_REQUEST;
    const Json minutes = call.tables.Setting(isRequest ? "heart_request_interval" : "heart_send_interval");
    const std::string& sender = call.Caller().userId;
    const auto last = call.database.First("SELECT time FROM hearts WHERE sender = ? AND receiver = ? AND kind = ?",
                                          {sender, receiver, kind});
    const std::int64_t now = call.Milliseconds(), interval = minutes.AsInt() * MINUTE;
    const std::int64_t elapsed = last ? now - std::stoll(*last) : interval;
    if (elapsed >= 0 && elapsed + CLOCK_SLACK < interval) return false;  // negative: the clock was set back
    call.database.Run("INSERT OR REPLACE INTO hearts (sender, receiver, kind, time) VALUES (?, ?, ?, ?)",
                      {sender, receiver, kind, now});
    return true;
}

// Whoever can't get one is skipped: the game sends a batch for all friends at once.
void SendMessages(Call& call) {
    const auto kind = static_cast<int>(call.Number("m_type"));
    if (kind != Inbox::HEART && kind != Inbox::HEART_REQUEST)
        throw Refusal{Refusal::BAD_ARGUMENT, "players send each other hearts and requests only"};

    for (const std::string& id : call.List("receiver_id")) {
        const auto receiver = Player::WithUserId(call.database, id);
        if (!receiver || !Friends::AreFriends(call, *receiver)) continue;
        if (receiver->Record("user_data")["msg_blocked"].AsInt() == 1 || !MaySend(call, kind, id)) continue;

        const auto neighbour = Neighbour::WithUserId(call.tables, id);
        if (!neighbour)
            Inbox::Send(call, id, Json::Object().Set("m_type", kind).Set("sender", call.Caller().userId),
                        call.Milliseconds());
        else if (kind == Inbox::HEART) NeighbourlyHearts::Thank(call, *neighbour);
        else NeighbourlyHearts::Ask(call, *neighbour);
    }
}

void BlockMessages(Call& call) {
    const int isBlocked = call.Flag("msg_blocked") ? 1 : 0;
    call.Put("user_data", call.Caller().Collection("user_data").Set("msg_blocked", isBlocked));
}

void ForgetMessages(Call& call, const Player& deleted) {
    call.database.Run("DELETE FROM messages WHERE receiver = ?1 OR json_extract(json, '$.sender') = ?1",
                      {deleted.userId});
    call.database.Run("DELETE FROM hearts WHERE sender = ?1 OR receiver = ?1", {deleted.userId});
}

const Feature MESSAGES{{
                           {"message/stat", ReadCounts},
                           {"message/list", ListMessages},
                           {"message/send", SendMessages},
                           {"message/accept", AcceptMessages},
                           {"message/delete", DeleteMessage},
                           {"register/msg/block", BlockMessages},
                       },
                       R"(
    CREATE TABLE IF NOT EXISTS messages (
        id INTEGER PRIMARY KEY AUTOINCREMENT, receiver TEXT NOT NULL, is_read INTEGER NOT NULL DEFAULT 0,
        json TEXT NOT NULL);
    CREATE INDEX IF NOT EXISTS messages_by_receiver ON messages (receiver);
    CREATE TABLE IF NOT EXISTS hearts (
        sender TEXT NOT NULL, receiver TEXT NOT NULL, kind INTEGER NOT NULL, time INTEGER NOT NULL,
        PRIMARY KEY (sender, receiver, kind));
)",
                       {.forget = ForgetMessages}};

std::string Keep(Call& call, const std::string& receiver, const Json& message) {
    return call.database
        .First("INSERT INTO messages (receiver, json) VALUES (?, ?) RETURNING id", {receiver, message.Write()})
        .value();
}

}  // namespace

void Inbox::Deliver(Call& call, Json message) {
    const std::string id = Keep(call, call.Caller().userId, message.Set("tm", call.Milliseconds()));
    call.Answer("message_set", Json::Object().Set(id, message.Set("id", id)));
    CountMessages(call);
}

void Inbox::Send(Call& call, const std::string& receiver, Json message, std::int64_t time) {
    Keep(call, receiver, message.Set("tm", time));
}

}  // namespace Local
