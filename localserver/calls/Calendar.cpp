// The calendar of the live events. A game that stays open asks for it once a day.

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

void SendCalendar(Call& call) { call.AnswerWithCalendar(); }

// An event's new days come with a new program. Who has played by the old ones before keeps the round that runs.
void NoteNewDays(Call& call) {
    const bool hasPlayers = bool(call.database.First("SELECT user_id FROM players WHERE device != ''"));
    for (const Json event : call.tables.Rows("permanent_event").Items()) {
        Json before = event["repeat"]["before"];
        if (!before) continue;
        const std::string id = event["id"].AsText(), days = event["repeat"].WriteCompact();
        auto arrival = call.database.First("SELECT arrival FROM new_days WHERE event = ? AND days = ?", {id, days});
        if (!arrival) {
            arrival = hasPlayers ? call.now.ToText() : "";
            call.database.Run("INSERT INTO new_days (event, days, arrival) VALUES (?, ?, ?)", {id, days, *arrival});
        }
        before.Set("arrived", *arrival);
    }
}

const Feature CALENDAR{{
                           {"init/session", SendCalendar, Feature::ANYBODY},
                       },
                       R"(
    CREATE TABLE IF NOT EXISTS new_days (
        event TEXT NOT NULL, days TEXT NOT NULL, arrival TEXT NOT NULL, PRIMARY KEY (event, days));
)",
                       {.begin = NoteNewDays}};

}  // namespace

}  // namespace Local
