/*
 * Enters the taco race in the race tour during static initialisation, with the class of the event
 * and its server record as template arguments.
 */
#include "data/model/records/events/UserRaceInfo.h"
#include "events/shared/races/RaceTour.h"
#include "events/taco_racing/TacoRacing.h"

using EventHelper::TacoRacing;

// The variable exists to make the call run; its value isn't read here, hence the attribute.
[[maybe_unused]] static const bool isToured =
    EnterRace<TacoRacing, &ServerModel::user_race_info>({.event = TacoRacing::EVENT_ID,
                                                         .name = "Taco race",
                                                         .classes = "TacoRacing",
                                                         .finalReward = "taco/reward",
                                                         .errands = {{"PopupTacoRacing", "BTN_getReward BTN_go"}},
                                                         .welcome = "TacoRacing"});
