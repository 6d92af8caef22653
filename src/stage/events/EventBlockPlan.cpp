/*
 * Turns an event's JSON setting into drops, keyed by the turns left, and an optional hit range.
 * Read brings both kinds of turn list to that one count. HasDropAt answers later lookups and also
 * keeps duplicates out while the plan is read.
 */
#include "stage/events/EventBlockPlan.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/lists/StringHelper.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

// "10:2,5:3". What isn't a pair is passed over.
static EventBlockPlan::RangeData ReadNumberPairs(std::string_view text) {
    EventBlockPlan::RangeData pairs;
    for (const std::string& entry : Text::Split(text, ','))
        if (const auto parts = Text::Split(entry, ':'); parts.size() == 2)
            pairs.emplace_back(ExtensionMethod::IntValue(parts[0]), ExtensionMethod::IntValue(parts[1]));
    return pairs;
}

std::optional<EventBlockPlan> EventBlockPlan::Read(std::string_view setting, int turnCount) {
    const Json data = Json::Parse(setting);
    if (!data.Has("active_turn")) return std::nullopt;

    EventBlockPlan plan;
    // The first entry for a turn wins, so remain_turn_base, which is read first, beats
    // used_turn_base.
    const auto add = [&plan](int remainTurn, int count) {
        if (!plan.HasDropAt(remainTurn)) plan.drops.push_back({remainTurn, count});
    };
    const Json turns = data["active_turn"];
    for (const auto& [remain, count] : ReadNumberPairs(turns["remain_turn_base"].View())) add(remain, count);
    // Moves made become turns left: in a stage of 20 turns, "3:1" is one block at 17.
    for (const auto& [used, count] : ReadNumberPairs(turns["used_turn_base"].View())) add(turnCount - used, count);
    std::ranges::sort(plan.drops, std::ranges::greater(), &Drop::remainTurn);
    // A range without a valid pair gives an empty list, which is not the same as none.
    if (data.Has("range")) plan.range = ReadNumberPairs(StringHelper::TrimQuotation(data["range"].View()));
    return plan;
}

bool EventBlockPlan::HasDropAt(int remainTurn) const {
    return std::ranges::find(drops, remainTurn, &Drop::remainTurn) != drops.end();
}
