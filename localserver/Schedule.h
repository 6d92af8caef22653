#pragma once

#include "engine/values/DateTime.h"
#include "engine/values/Json.h"

namespace Local {

// Events that never run out. A row of "permanent_event" says, in days from 1 January 2024 (a Monday), when it runs:
//
//   {"id": 7, "event_id": 301, "repeat": {"every": 14, "from": 3, "days": 4}}
//
// It becomes three rows: the round that began last, the one before it and the next. Each has its dates, its number
// (from 1) as "subevent_id", and an id of its own. Left out, it runs on all weekdays, around the clock, in UTC. A row
// that writes its "subevent_id" keeps it, so that what a player has reached goes on in the next round.
//
// A row of any other table that belongs to the event is repeated for the same rounds, with the round's number in the
// place of "{round}", and "id" made unique in the same way:
//
//   {"id": 12, "for_rounds_of": 7, "race_id": "{round}", "item_ids": "1:0:50"}
//
// A row of another table can also have a "repeat" of its own. "{begins}" and "{ends}" stand for the round's dates. With
// "once": true in it only the round that began last is sent, for lists where each row is seen.
namespace Schedule {

bool Repeats(const Json& rows);  // whether any of them does

// The rows as they are sent at that time; `events` are the written rows of "permanent_event". Throws for a row that
// makes no sense.
Json Unfold(const Json& rows, const Json& events, DateTime now);

}  // namespace Schedule

}  // namespace Local
