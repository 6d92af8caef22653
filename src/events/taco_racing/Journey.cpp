#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/UserRaceInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/taco_racing/TacoRacing.h"
#include "tools/journey/EventTour.h"

using EventHelper::TacoRacing;
using ExtensionMethod::IntValue;

static EventTour::Standing StandingInTacoRacing() {
    const auto& entry = ServerModel::Instance().user_race_info;
    return entry ? EventTour::Standing{IntValue(entry->race_id), entry->taco_cnt(), entry->rank > 0}
                 : EventTour::Standing();
}

static void AddTacoRacingCalls(Json& calls) {
    for (const auto& round : TacoRacing::It().Get(false, false))
        TacoRacing::It().AddStandingCalls(calls, round->subevent_id);
}

[[maybe_unused]] static const bool isToured =
    EventTour::Enter({.event = TacoRacing::EVENT_ID,
                      .name = "Taco race",
                      .classes = "TacoRacing",
                      .finalReward = "taco/reward",
                      .errands = {{"PopupTacoRacing", "BTN_getReward BTN_go"}},
                      .welcome = "TacoRacing",
                      .standing = StandingInTacoRacing,
                      .addCalls = AddTacoRacingCalls});
