#include "localserver/Schedule.h"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/values/Text.h"

namespace Local {

namespace {

constexpr int ROUNDS_IN_AN_ID = 100'000;  // round 5 of row 7 has the id 700005
constexpr double LATEST_ZONE = 12;        // hours after UTC, where a day ends last

struct Run {
    int number;
    DateTime begins, ends;
};

// When an event runs, by the "repeat" of its row.
class Rhythm {
public:
    Rhythm(const Json& event, const Json& repeat)
        : _every(repeat["every"].AsInt()),
          _from(repeat["from"].AsInt()),
          _days(repeat["days"].AsInt()),
          _day(repeat["each_year"].AsText()) {
        const bool isYearly = !_day.empty();
        if (isYearly && !DateTime::Parse("2025-" + _day))
            throw std::runtime_error("event " + event["id"].AsText() + " needs an \"each_year\" like \"10-08\"");
        if (_days < 1 || (isYearly ? 365 : _every) < _days || _from < 0)
            throw std::runtime_error("event " + event["id"].AsText() +
                                     " needs 1 <= \"days\" <= \"every\" in \"repeat\"");
    }

    int First() const { return _day.empty() ? 1 : YEAR_ONE; }
    Run At(int number) const {
        const DateTime begins = _day.empty() ? DateTime(YEAR_ONE, 1, 1).AddDays(_from + double(number - 1) * _every)
                                             : *DateTime::Parse(std::to_string(number) + "-" + _day);
        return {number, begins, begins.AddDays(_days).AddSeconds(-1)};
    }
    int LastBegun(DateTime now) const {
        if (!_day.empty()) return now < At(now.Year()).begins ? now.Year() - 1 : now.Year();
        return now < At(1).begins ? 0 : (now - At(1).begins).Days() / _every + 1;
    }

private:
    static constexpr int YEAR_ONE = 2024;

    int _every, _from, _days;
    std::string _day;  // of the year; empty when it doesn't go by the year
};

// None when this server has no such event.
Json EventOf(const Json& row, const Json& events) {
    if (row.Has("repeat")) return row;
    for (const Json event : events.Items())
        if (event.Has("repeat") && event["id"].View() == row["for_rounds_of"].View()) return event;
    return {};
}

std::vector<Run> RoundsBy(const Json& event, const Json& repeat, DateTime now);

// The last round that had begun when the new days arrived. None when there was none, or nobody had played.
std::optional<Run> PromisedRound(const Json& event, const Json& before) {
    const auto arrival = DateTime::Parse(before["arrived"].View());
    if (!arrival) return std::nullopt;
    std::optional<Run> promised;
    for (const Run& round : RoundsBy(event, before, *arrival))
        if (round.begins <= *arrival) promised = round;
    return promised;
}

// The number of the first new round after the promised one. What that leaves of a round is one by itself only when it
// is as long; else whoever has just got their prize would begin anew for some hours.
int FirstAfter(const Run& promised, const Rhythm& rhythm) {
    const int number = std::max(rhythm.LastBegun(promised.ends), rhythm.First());
    const Run round = rhythm.At(number);
    const bool isTooShort = round.ends - promised.ends < promised.ends - promised.begins;
    return round.begins <= promised.ends && isTooShort ? number + 1 : number;
}

// The promised round comes first, and the new ones wait for its end. It stays until two of them have begun. Their
// numbers go on from its own, since the players still have what they did in the rounds before.
void KeepPromise(std::vector<Run>& rounds, const Run& promised, const Rhythm& rhythm, DateTime now) {
    const int first = FirstAfter(promised, rhythm), ahead = std::max(0, promised.number + 1 - first);
    std::erase_if(rounds, [&](const Run& round) { return round.number < first; });
    for (Run& round : rounds) {
        round.begins = std::max(round.begins, promised.ends.AddSeconds(1));
        round.number += ahead;
    }
    if (rounds.size() < 2 || now < rounds[1].begins) rounds.insert(rounds.begin(), promised);
}

std::vector<Run> RoundsBy(const Json& event, const Json& repeat, DateTime now) {
    const Rhythm rhythm(event, repeat);
    const int last = rhythm.LastBegun(now);
    std::vector<Run> rounds;
    for (int number = std::max(last - 1, rhythm.First());; ++number) {
        const Run round = rhythm.At(number);
        if (number > last && round.begins > now.AddDays(Schedule::DAYS_AHEAD)) break;
        rounds.push_back(round);
    }
    if (const auto promised = PromisedRound(event, repeat["before"])) KeepPromise(rounds, *promised, rhythm, now);
    return rounds;
}

std::vector<Run> RoundsOf(const Json& event, DateTime now) { return RoundsBy(event, event["repeat"], now); }

// By the player's clock a round may last longer than by that of the server.
Run OneOf(const std::vector<Run>& rounds, DateTime now) {
    const auto present =
        std::ranges::find_if(rounds, [now](const Run& round) { return now <= round.ends.AddHours(LATEST_ZONE); });
    return present == rounds.end() ? rounds.back() : *present;
}

std::string FilledIn(std::string_view text, const Run& round) {
    if (text == "{begins}") return round.begins.ToText();
    if (text == "{ends}") return round.ends.ToText();
    return Text::Replace(text, "{round}", std::to_string(round.number));
}

Json ForRound(const Json& row, const Run& round) {
    Json copy = Json::Object();
    for (const auto& [column, value] : row.Members()) {
        if (column == "repeat" || column == "for_rounds_of" || column == "once" || column == "years") continue;
        copy.Set(column, value.IsText() ? FilledIn(value.View(), round) : value);
    }
    if (const auto id = Text::ParseInt(row["id"].View())) {
        if (*id < 0 || *id >= INT32_MAX / ROUNDS_IN_AN_ID)
            throw std::runtime_error("the id " + row["id"].AsText() + " is too large for a row that repeats");
        copy.Set("id", *id * ROUNDS_IN_AN_ID + round.number % ROUNDS_IN_AN_ID);
    }
    return copy;
}

void AddDates(Json event, const Run& round) {
    constexpr std::pair<const char*, const char*> ALWAYS_OPEN[] = {{"week_days", "0,1,2,3,4,5,6"},
                                                                   {"start", "00:00:00"},
                                                                   {"end", "00:00:00"},
                                                                   {"timer_type", "1"},
                                                                   {"checker", "true"}};
    if (!event.Has("subevent_id")) event.Set("subevent_id", round.number);
    event.Set("start_date", round.begins.ToText()).Set("end_date", round.ends.ToText());
    for (const auto& [column, value] : ALWAYS_OPEN)
        if (!event.Has(column)) event.Set(column, value);
    if (!event.Has("ui_out")) event.Set("ui_out", event["end"]);
}

bool IsOfItsYears(const Json& row, const Run& round) {
    const auto years = row["years"].View();
    if (!years.empty() && years != "odd" && years != "even")
        throw std::runtime_error("the row " + row["id"].AsText() + " has \"years\" that are neither odd nor even");
    return years.empty() || (years == "even") == (round.begins.Year() % 2 == 0);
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
        const Json event = EventOf(row, events);
        if (!event) continue;
        std::vector<Run> rounds = RoundsOf(event, now);
        if (row["once"].AsBool() && !rounds.empty()) rounds = {OneOf(rounds, now)};
        for (const Run& round : rounds) {
            if (!IsOfItsYears(row, round)) continue;
            const Json copy = ForRound(row, round);
            if (row.Has("repeat")) AddDates(copy, round);
            unfolded.Add(copy);
        }
    }
    return unfolded;
}

}  // namespace Local
