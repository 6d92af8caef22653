/*
 * Enters the tube race in the tour of events. Initialising the static isToured makes the entry, so
 * no function has to be called for it. The tour gets the buttons to press, the ways out and a few
 * callbacks, which read the player's standing and the running seasons at the time they are called.
 */
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/tube/EveryoneTube.h"
#include "server/Server.h"
#include "stage/InGameStarter.h"
#include "tools/journey/Errands.h"
#include "tools/journey/EventTour.h"

using EventHelper::EveryoneTube;
using ExtensionMethod::IntValue;

// Reads the stored entry whatever its season, which is why the race id goes along. An entry with
// 40 likes and rank 0 gives 40 and false; without an entry the standing is the default one.
static EventTour::Standing StandingInTube() {
    const auto& entry = ServerModel::Instance().tube_info;
    return entry ? EventTour::Standing{IntValue(entry->race_id), IntValue(entry->cnt), entry->rank > 0}
                 : EventTour::Standing();
}

// Adds one call for each season that runs or is in its reward time, so a season that is over but
// still to be rewarded is asked for too.
static void AddTubeCalls(Json& calls) {
    for (const auto& season : EveryoneTube::It().RunningOrInRewardTime())
        calls.Add(Server::Instance().tube({}, season->subevent_id, true));
}

// Its runs are an errand.
[[maybe_unused]] static const bool isToured =
    EventTour::Enter({.event = EveryoneTube::EVENT_ID,
                      .name = "Tube",
                      .classes = "EveryoneTube",
                      .finalReward = "tube/reward",
                      .otherRewards = "tube/endgame",
                      .errands = {{Errands::MAP, "BTN_everyone*"}, {"PopupEveryoneTube", "BTN_reward BTN_play"}},
                      .waysOut = {{"PopupEveryoneTube", "BTN_close"}, {"PopupEveryoneTubeCash", "BTN_close"}},
                      .asker = "tube",
                      .welcome = "PopupEveryoneTube",
                      .isNew = [] { return !EveryoneTube::IsTutorialComplete(); },
                      .wasPlayed = InGameStarter::IsTube,
                      .standing = StandingInTube,
                      .addCalls = AddTubeCalls});
