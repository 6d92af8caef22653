// The inbox.
// Not built: messages from other players

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Inbox.h"

namespace Local {

namespace {

void CountMessages(Call& call) {
    const auto counts = call.database.Run("SELECT COUNT(*), TOTAL(NOT is_read) FROM messages WHERE receiver = ?",
                                          {call.Caller().userId})[0];
    call.Answer("message_stat",
                Json::Object().Set("total_cnt", std::stoi(counts[0])).Set("unread_cnt", std::stoi(counts[1])));
}

void ListMessages(Call& call) {
    const std::string user = call.Caller().userId;
    Json messages = Json::Object();
    for (const auto& row : call.database.Run("SELECT id, json FROM messages WHERE receiver = ? ORDER BY id", {user}))
        messages.Set(row[0], Json::Parse(row[1]).Set("id", row[0]));
    call.Answer("message_set", messages);
    if (call.Flag("reset_stat")) call.database.Run("UPDATE messages SET is_read = 1 WHERE receiver = ?", {user});
    CountMessages(call);
}

void AcceptMessages(Call& call) {
    for (const std::string& id : call.List("msg_id")) {
        const auto message = call.database.First("DELETE FROM messages WHERE id = ? AND receiver = ? RETURNING json",
                                                 {id, call.Caller().userId});
        if (!message) throw Refusal{Refusal::NOT_ALLOWED, "there is no such message"};
        call.Grant(Json::Parse(*message)["item_ids"].AsText());
    }
    CountMessages(call);
}

const Feature MESSAGES{{
                           {"message/stat", CountMessages},
                           {"message/list", ListMessages},
                           {"message/accept", AcceptMessages},
                       },
                       R"(
    CREATE TABLE IF NOT EXISTS messages (
        id INTEGER PRIMARY KEY AUTOINCREMENT, receiver TEXT NOT NULL, is_read INTEGER NOT NULL DEFAULT 0,
        json TEXT NOT NULL);
    CREATE INDEX IF NOT EXISTS messages_by_receiver ON messages (receiver);
)"};

}  // namespace

void Inbox::Deliver(Call& call, Json message) {
    message.Set("tm", call.Milliseconds());
    const auto id = call.database.First("INSERT INTO messages (receiver, json) VALUES (?, ?) RETURNING id",
                                        {call.Caller().userId, message.Write()});
    call.Answer("message_set", Json::Object().Set(*id, message.Set("id", *id)));
    CountMessages(call);
}

}  // namespace Local
