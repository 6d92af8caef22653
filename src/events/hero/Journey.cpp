#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/HeroInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/hero/Hero.h"
#include "tools/journey/EventTour.h"

using EventHelper::Hero;
using ExtensionMethod::IntValue;

static EventTour::Standing StandingInHero() {
    const auto& entry = ServerModel::Instance().hero_info;
    return entry ? EventTour::Standing{IntValue(entry->race_id), entry->ClearCount(), IntValue(entry->rank) > 0}
                 : EventTour::Standing();
}

static void AddHeroCalls(Json& calls) {
    for (const auto& round : Hero::It().Get(false, false)) Hero::It().AddStandingCalls(calls, round->subevent_id);
}

[[maybe_unused]] static const bool isToured = EventTour::Enter({.event = Hero::EVENT_ID,
                                                                .name = "Hero",
                                                                .classes = "PopupHero BannerHero",
                                                                .finalReward = "hero/reward",
                                                                .errands = {{"PopupHero", "BTN_go"}},
                                                                .welcome = "PopupHero",
                                                                .standing = StandingInHero,
                                                                .addCalls = AddHeroCalls});
