#include "localserver/Schedule.h"

#include <algorithm>
#include <stdexcept>

#include "engine/values/Text.h"

namespace Local {

namespace {

constexpr int ROUNDS_IN_AN_ID = 100'000;  // round 5 of row 7 has the id 700005

struct Rhythm {
    int every, from, days;

    explicit Rhythm(const Json& event)
        : every(event["repeat"]["every"].AsInt()),
          from(event["repeat"]["from"].AsInt()),
          days(event["repeat"]["days"].AsInt()) {
        if (days < 1 || every < days || from < 0)
            throw std::runtime_error("event " + event["id"].AsText() +
                                     " needs 1 <= \"days\" <= \"every\" in \"repeat\"");
    }

    DateTime StartOf(int round) const { return DateTime(2024, 1, 1).AddDays(from + double(round - 1) * every); }
    DateTime EndOf(int round) const { return StartOf(round).AddDays(days).AddSeconds(-1); }
    int LastBegun(DateTime now) const { return now < StartOf(1) ? 0 : (now - StartOf(1)).Days() / every + 1; }
};

Json EventOf(const Json& row, const Json& events) {
    if (row.Has("repeat")) return row;
    for (const Json event : events.Items())
        if (event.Has("repeat") && event["id"].View() == row["for_rounds_of"].View()) return event;
    throw std::runtime_error("no repeating event has the id " + row["for_rounds_of"].AsText());
}

std::string FilledIn(std::string_view text, const Rhythm& rhythm, int round) {
    if (text == "{begins}") return rhythm.StartOf(round).ToText();
    if (text == "{ends}") return rhythm.EndOf(round).ToText();
    return Text::Replace(text, "{round}", std::to_string(round));
}

Json ForRound(const Json& row, const Rhythm& rhythm, int round) {
    Json copy = Json::Object();
    for (const auto& [column, value] : row.Members()) {
        if (column == "repeat" || column == "for_rounds_of") continue;
        copy.Set(column, value.IsText() ? FilledIn(value.View(), rhythm, round) : value);
    }
    if (const auto id = Text::ParseInt(row["id"].View())) {
        if (*id < 0 || *id >= INT32_MAX / ROUNDS_IN_AN_ID)
            throw std::runtime_error("the id " + row["id"].AsText() + " is too large for a row that repeats");
        copy.Set("id", *id * ROUNDS_IN_AN_ID + round % ROUNDS_IN_AN_ID);
    }
    return copy;
}

void AddDates(Json event, const Rhythm& rhythm, int round) {
    constexpr std::pair<const char*, const char*> ALWAYS_OPEN[] = {{"week_days", "0,1,2,3,4,5,6"},
                                                                   {"start", "00:00:00"},
                                                                   {"end", "00:00:00"},
                                                                   {"timer_type", "1"},
                                                                   {"checker", "true"}};
    if (!event.Has("subevent_id")) event.Set("subevent_id", round);
    event.Set("start_date", rhythm.StartOf(round).ToText()).Set("end_date", rhythm.EndOf(round).ToText());
    for (const auto& [column, value] : ALWAYS_OPEN)
        if (!event.Has(column)) event.Set(column, value);
    if (!event.Has("ui_out")) event.Set("ui_out", event["end"]);
}

bool IsRepeated(const Json& row) { return row.Has("repeat") || row.Has("for_rounds_of"); }

}  // namespace

bool Schedule::Repeats(const Json& rows) {
    for (const Json row : rows.Items())
        if (IsRepeated(row)) return true;
    return false;
}

Json Schedule::Unfold(const Json& rows, const Json& events, DateTime now) {
    Json unfolded = Json::Array();
    for (const Json row : rows.Items()) {
        if (!IsRepeated(row)) {
            unfolded.Add(row);
            continue;
        }
        const Rhythm rhythm(EventOf(row, events));
        const int present = rhythm.LastBegun(now), beside = row["repeat"]["once"].AsBool() ? 0 : 1;
        for (int round = std::max(present - beside, 1); round <= present + beside; ++round) {
            const Json copy = ForRound(row, rhythm, round);
            if (row.Has("repeat")) AddDates(copy, rhythm, round);
            unfolded.Add(copy);
        }
    }
    return unfolded;
}

}  // namespace Local
