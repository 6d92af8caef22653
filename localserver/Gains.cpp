/*
 * Writes the ledger of gains and remembers which device each reward belongs to. Each entry is a
 * row with the time and user of the call, a reason, and its goods as text with colons. The device
 * notes are kept apart, one for each player and path, and IsRewardOfThisDevice reads them back by
 * the path of the present call.
 */
#include "localserver/Gains.h"

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"

namespace Local {

static const Feature GAINS{{},
                           R"(
    CREATE TABLE IF NOT EXISTS gains (
        id INTEGER PRIMARY KEY, time TEXT NOT NULL, user_id TEXT NOT NULL, reason TEXT NOT NULL, goods TEXT NOT NULL);
    CREATE TABLE IF NOT EXISTS rewarded_devices (
        user_id TEXT NOT NULL, path TEXT NOT NULL, device TEXT NOT NULL, PRIMARY KEY (user_id, path));
)",
                           {.ofPlayers = {"gains", "rewarded_devices"}}};

static void Write(Call& call, std::string_view reason, const std::string& what) {
    call.database.Run("INSERT INTO gains (time, user_id, reason, goods) VALUES (?, ?, ?, ?)",
                      {call.now.ToText(), call.Caller().userId, reason, what});
}

void Gains::Note(Call& call, std::string_view reason, const Goods& goods) {
    Write(call, reason, Text::Format("{0}:{1}:{2}", goods.type, goods.item, goods.count));
}

void Gains::Count(Call& call, std::string_view what, std::int64_t count) {
    Write(call, call.path, Text::Format("{0}:{1}", what, count));
}

static void NoteDevice(Call& call, std::string_view path, std::string_view device) {
    // The key is player and path, so a newer note replaces the older: after devices A and B have
    // both been noted for a call, only B counts.
    call.database.Run("INSERT OR REPLACE INTO rewarded_devices VALUES (?, ?, ?)", {call.Caller().userId, path, device});
}

void Gains::NoteReward(Call& call) { NoteDevice(call, call.path, call.device); }
void Gains::NoteLetter(Call& call, std::string_view claim, bool isForLatePoints) {
    NoteDevice(call, claim, "");
    Write(call, claim, isForLatePoints ? "late_letters:1" : "letters:1");
}

bool Gains::IsRewardOfThisDevice(Call& call) {
    const auto device = call.database.First("SELECT device FROM rewarded_devices WHERE user_id = ? AND path = ?",
                                            {call.Caller().userId, call.path});
    // Where nothing has been noted for this player and call, the answer is yes.
    return !device || *device == call.device;
}

}  // namespace Local
