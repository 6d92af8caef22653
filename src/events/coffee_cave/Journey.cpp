#include "data/model/records/races/CoffeeInfo.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/shared/races/RaceTour.h"

using EventHelper::CoffeeCave;

[[maybe_unused]] static const bool isToured = EnterRace<CoffeeCave, &ServerModel::coffee_info>(
    {.event = CoffeeCave::EVENT_ID,
     .name = "Coffee",
     .classes = "CoffeeCave",
     .finalReward = "coffee/reward",
     .errands = {{"PopupCoffeeCave", "BTN_reward BTN_take_coffee_multi BTN_take_coffee BTN_play_game"}},
     .asks = "CoffeeCaveStart",
     .welcome = "PopupCoffeeCave CoffeeCaveReward"});
