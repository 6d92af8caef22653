/*
 * Turns the schedule's rows for an event into rounds with dates in UTC, and finds the one that a
 * call is about. Named and MeantBy walk the list from Of and rely on its order, the latest
 * beginning first. Time is always the call's `now`.
 */
#include "localserver/Rounds.h"

#include <algorithm>

#include "localserver/Call.h"
#include "localserver/Tables.h"

namespace Local {

static constexpr double EARLIEST_ZONE = 14;  // hours before UTC
static constexpr double LATEST_ZONE = 12;    // and after it
static constexpr int USUAL_REWARD_HOURS = 72;

std::vector<Round> Rounds::Of(const Call& call, const Rule& rule) {
    // A rule without a setting gives 0 hours: such a round closes as it ends, so it is never
    // claimable.
    const int rewardHours = rule.rewardHours ? call.tables.Setting(rule.rewardHours, USUAL_REWARD_HOURS) : 0;
    std::vector<Round> rounds;
    for (const Json row : call.tables.RoundsOf(rule.event, call.now).Items()) {
        if (row["enabled"].AsInt() != 1) continue;
        const bool isLocal = row["timer_type"].AsInt() == 0;
        // By the player's clock, a start written as 10 May 00:00 becomes 9 May 10:00 UTC.
        const DateTime begins = DateOf(row["start_date"]).AddHours(isLocal ? -EARLIEST_ZONE : 0);
        const DateTime ends = DateOf(row["end_date"]).AddHours(isLocal ? LATEST_ZONE : 0);
        rounds.push_back({rule.event, row["subevent_id"].AsLong(), begins, ends, ends.AddHours(rewardHours)});
    }
    std::ranges::sort(rounds, std::greater(), &Round::begins);
    return rounds;
}

// Rounds have the same number where the schedule's row writes one. Then the one that began last is meant.
std::optional<Round> Rounds::Named(const Call& call, const Rule& rule, std::int64_t number) {
    std::optional<Round> named;
    for (const Round& round : Of(call, rule)) {
        if (round.number != number) continue;
        // Where none with this number has begun, the loop runs through and the one that begins
        // soonest stays.
        named = round;
        if (round.begins <= call.now) break;
    }
    return named;
}

std::optional<Round> Rounds::MeantBy(const Call& call, const Rule& rule) {
    // A number that fits no round gives none; the clock doesn't decide instead.
    for (const char* name : {"race_id", "season"})
        if (call.Has(name)) return Named(call, rule, call.Number(name));
    for (const Round& round : Of(call, rule))
        if (round.IsRunning(call.now) || round.IsClaimable(call.now)) return round;
    return std::nullopt;
}

bool Rounds::IsRunning(const Call& call, const Rule& rule) {
    const auto round = MeantBy(call, rule);
    return round && round->IsRunning(call.now);
}

}  // namespace Local
