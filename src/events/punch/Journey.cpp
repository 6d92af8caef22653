#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/PunchInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/punch/Punch.h"
#include "tools/journey/EventTour.h"

using EventHelper::Punch;
using ExtensionMethod::IntValue;

static EventTour::Standing StandingInPunch() {
    const auto& entry = ServerModel::Instance().punch_info;
    return entry ? EventTour::Standing{IntValue(entry->race_id), IntValue(entry->score), IntValue(entry->rank) > 0}
                 : EventTour::Standing();
}

static void AddPunchCalls(Json& calls) {
    for (const auto& round : Punch::It().Get(false, false)) Punch::It().AddStandingCalls(calls, round->subevent_id);
}

[[maybe_unused]] static const bool isToured = EventTour::Enter({.event = Punch::EVENT_ID,
                                                                .name = "Punch",
                                                                .classes = "Punch",
                                                                .finalReward = "punch/reward",
                                                                .errands = {{"PopupPunch", "BTN_go"}},
                                                                .welcome = "PopupPunch",
                                                                .standing = StandingInPunch,
                                                                .addCalls = AddPunchCalls});
