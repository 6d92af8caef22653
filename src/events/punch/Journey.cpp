/*
 * Enters the Punch race among the races of the tour, with its popup, its reward reason and its go
 * button.
 */
#include "data/model/records/races/PunchInfo.h"
#include "events/punch/Punch.h"
#include "events/shared/races/RaceTour.h"

using EventHelper::Punch;

// The variable is there for its initialiser: EnterRace runs with the static initialisation, and
// nothing here reads the result.
[[maybe_unused]] static const bool isToured =
    EnterRace<Punch, &ServerModel::punch_info>({.event = Punch::EVENT_ID,
                                                .name = "Punch",
                                                .classes = "Punch",
                                                .finalReward = "punch/reward",
                                                .errands = {{"PopupPunch", "BTN_go"}},
                                                .welcome = "PopupPunch"});
