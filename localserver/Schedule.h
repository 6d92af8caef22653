#pragma once

#include "engine/values/DateTime.h"
#include "engine/values/Json.h"

namespace Local {

// Events that never run out. A row of "permanent_event" says in days from 1 January 2024 (a Monday) when it runs, or on
// which day of each year it begins:
//
//   {"id": 7, "event_id": 301, "repeat": {"every": 14, "from": 3, "days": 4}}
//   {"id": 8, "event_id": 302, "repeat": {"each_year": "10-08", "days": 28}}
//
// It becomes a row for each round: the one that began last, the one before it, and all that begin within the next
// DAYS_AHEAD days, since a game may stay open for as long. Each has its dates, its number (from 1, or its year) as
// "subevent_id", and an id of its own. Left out, it runs on all weekdays, around the clock, in UTC. A row that writes
// its "subevent_id" keeps it, so that what a player has reached goes on in the next round.
//
// A row of any other table that belongs to the event is repeated for the same rounds, with the round's number in the
// place of "{round}", its dates in those of "{begins}" and "{ends}", and "id" made unique in the same way:
//
//   {"id": 12, "for_rounds_of": 7, "race_id": "{round}", "item_ids": "1:0:50"}
//
// It can also have a "repeat" of its own. With "once": true there is only one round at a time, for lists where each row
// is seen: the one that runs, or else the next one that is sent, or else the last.
//
// A row with "years": "odd" or "even" is only for the rounds that begin in such a year.
//
// An event that gets other days says what its days were, so that a round which runs when the new ones arrive ends as it
// was promised, and no number comes twice (calls/Calendar.cpp notes when they "arrived"). That stays there for as long
// as the event has these days:
//
//   "repeat": {"each_year": "10-08", "days": 28, "before": {"every": 14, "from": 10, "days": 2}}
namespace Schedule {

constexpr int DAYS_AHEAD = 60;

bool Repeats(const Json& rows);  // whether any of them does

// The rows as they are sent at that time; `events` are the written rows of "permanent_event". Throws for a row that
// makes no sense.
Json Unfold(const Json& rows, const Json& events, DateTime now);

}  // namespace Schedule

}  // namespace Local
