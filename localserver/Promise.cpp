/*
 * Stores what neighbours will do as rows, and does it once a call asks for what is due. A Kind
 * enters its function under a name, Make writes that name into the row, and KeepDue finds the
 * function by it again. The name of a kind must therefore stay the same while rows with it may be
 * stored.
 */
#include "localserver/Promise.h"

#include "engine/Log.h"
#include "engine/values/OrderedMap.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"

namespace Local {

using Keep = void (*)(Call&, const Promise&);

// Made at the first use, so a Kind in any source file can enter itself, whichever file's statics
// are set up first.
static OrderedMap<std::string, Keep>& Kinds() {
    static OrderedMap<std::string, Keep> kinds;  // filled before main, like Feature::All
    return kinds;
}

Promise::Kind::Kind(const char* name, Keep keep) : name(name) { Kinds().Set(name, keep); }

void Promise::Make(Call& call, const Kind& kind, const Promise& promise) {
    call.database.Run("INSERT INTO promises (kind, neighbour, receiver, due, detail) VALUES (?, ?, ?, ?, ?)",
                      {kind.name, promise.neighbour, promise.receiver, promise.due, promise.detail});
}

// One at a time, since keeping one can make another that is due as well.
void Promise::KeepDue(Call& call) {
    for (;;) {
        // Taking and deleting are one statement, so a promise is gone before its function runs.
        // With the clock at 200, one due at 100 may make another for 160, which the next turn
        // keeps. A function that renews its own promise must date it later, or this loop never
        // ends.
        const auto due = call.database.Run("DELETE FROM promises WHERE id = (SELECT id FROM promises WHERE due <= ? "
                                           "ORDER BY due, id LIMIT 1) RETURNING kind, neighbour, receiver, due, detail",
                                           {call.Milliseconds()});
        if (due.empty()) return;
        const Database::Row& row = due[0];
        // The row is deleted by now, so a promise of an unknown kind is reported once and dropped.
        if (const Keep keep = Kinds().Get(row[0])) keep(call, {row[1], row[2], std::stoll(row[3]), row[4]});
        else Log::Warning("The local server doesn't know the promise " + row[0]);
    }
}

static void ForgetPromises(Call& call, const Player& deleted) {
    call.database.Run("DELETE FROM promises WHERE receiver = ?", {deleted.userId});
}

static const Feature PROMISES{{},
                              R"(
    CREATE TABLE IF NOT EXISTS promises (
        id INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT NOT NULL, neighbour TEXT NOT NULL, receiver TEXT NOT NULL,
        due INTEGER NOT NULL, detail TEXT NOT NULL);
    CREATE INDEX IF NOT EXISTS promises_by_due ON promises (due);
)",
                              {.forget = ForgetPromises}};

}  // namespace Local
