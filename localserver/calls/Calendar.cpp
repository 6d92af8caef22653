// The calendar of the live events. A game that stays open asks for it once a day.

#include <algorithm>

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

void SendCalendar(Call& call) { call.AnswerWithCalendar(); }

bool AreSameDays(const Json& some, const Json& others) {
    constexpr const char* SAY_WHEN[] = {"every", "from", "each_year", "days"};
    return std::ranges::all_of(SAY_WHEN, [&](const char* part) { return some[part].View() == others[part].View(); });
}

// An event's new days come with a new program. Whoever has played by the old ones before keeps the round that runs, and
// that may have been promised by days which were new then.
void NoteNewDays(Call& call) {
    const bool hasPlayers = bool(call.database.First("SELECT user_id FROM players WHERE device != ''"));
    for (const Json event : call.tables.Rows("permanent_event").Items()) {
        Json repeat = event["repeat"], before = repeat["before"];
        if (!before) continue;
        const std::string id = event["id"].AsText();
        const auto noted =
            call.database.Run("SELECT days, arrival FROM new_days WHERE event = ? ORDER BY rowid DESC LIMIT 1", {id});
        const Json last = noted.empty() ? Json() : Json::Parse(noted[0][0]);
        Json earlier = last["before"];
        if (earlier) earlier.Set("arrived", noted[0][1]);
        if (AreSameDays(last, repeat) && AreSameDays(earlier, before)) {
            repeat.Set("before", earlier);
            continue;
        }
        if (earlier && AreSameDays(last, before)) before.Set("before", earlier);
        const std::string arrival = hasPlayers ? call.now.ToText() : "";
        call.database.Run("INSERT OR REPLACE INTO new_days (event, days, arrival) VALUES (?, ?, ?)",
                          {id, repeat.WriteCompact(), arrival});
        before.Set("arrived", arrival);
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
