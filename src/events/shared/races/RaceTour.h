#pragma once

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/statics/events/PermanentEvent.h"
#include "tools/journey/EventTour.h"

// A race in a group as the journey knows it (EventTour.h). Where the player stands and which calls ask for it is the
// same for all of them; the member of the player's state holds their entry.
//
//   [[maybe_unused]] static const bool isToured = EnterRace<Punch, &ServerModel::punch_info>({...});
template <class Race, auto entry> bool EnterRace(EventTour tour) {
    tour.standing = [] {
        const auto& own = ServerModel::Instance().*entry;
        const Race& race = Race::It();
        return own ? EventTour::Standing{ExtensionMethod::IntValue(own->race_id), race.Points(), race.ClaimedRank() > 0}
                   : EventTour::Standing();
    };
    tour.addCalls = [](Json& calls) {
        for (const auto& round : Race::It().RunningOrInRewardTime())
            Race::It().AddStandingCalls(calls, round->subevent_id);
    };
    return EventTour::Enter(std::move(tour));
}
