#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/values/DateTime.h"

namespace Local {

class Call;

// One round of a live event, from a row of "permanent_event". Calls name it by its number, as "race_id" or "season".
struct Round {
    int event = 0;
    std::int64_t number = 0;        // the row's "subevent_id"
    DateTime begins, ends, closes;  // rewards can be claimed from the end until it closes

    bool IsRunning(DateTime now) const { return begins <= now && now <= ends; }
    bool IsClaimable(DateTime now) const { return ends < now && now <= closes; }
};

namespace Rounds {

struct Rule {
    int event;                          // the schedule's "event_id"
    const char* rewardHours = nullptr;  // the setting with the hours for which rewards can be claimed; usually 72
};

// All that the schedule has at the moment, the latest first. An event whose row goes by the player's clock
// ("timer_type" 0) lasts as long as it runs somewhere on earth.
std::vector<Round> Of(const Call& call, const Rule& rule);

// None when the schedule doesn't have it any more.
std::optional<Round> Named(const Call& call, const Rule& rule, std::int64_t number);

// The one that the call names. Without a name it is the running one, or else the last, as long as it can be claimed.
std::optional<Round> MeantBy(const Call& call, const Rule& rule);
bool IsRunning(const Call& call, const Rule& rule);  // that one

}  // namespace Rounds

}  // namespace Local
