#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "tools/journey/EventTour.h"

using EventHelper::CoffeeCave;
using ExtensionMethod::IntValue;

static EventTour::Standing StandingInCoffeeCave() {
    const auto& entry = ServerModel::Instance().coffee_info;
    return entry ? EventTour::Standing{IntValue(entry->race_id), IntValue(entry->score), IntValue(entry->rank) > 0}
                 : EventTour::Standing();
}

static void AddCoffeeCaveCalls(Json& calls) {
    for (const auto& round : CoffeeCave::It().Get(false, false))
        CoffeeCave::It().AddStandingCalls(calls, round->subevent_id);
}

[[maybe_unused]] static const bool isToured = EventTour::Enter(
    {.event = CoffeeCave::EVENT_ID,
     .name = "Coffee",
     .classes = "CoffeeCave",
     .finalReward = "coffee/reward",
     .errands = {{"PopupCoffeeCave", "BTN_reward BTN_take_coffee_multi BTN_take_coffee BTN_play_game"}},
     .asks = "CoffeeCaveStart",
     .welcome = "PopupCoffeeCave CoffeeCaveReward",
     .standing = StandingInCoffeeCave,
     .addCalls = AddCoffeeCaveCalls});
