/*
 * Enters two events into EventTour while static objects are initialized, so no function here has
 * to be called for it. The entries are plain data and name classes and popups as text, so renaming
 * one of those means changing it here too.
 */
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/Summer19.h"
#include "tools/journey/EventTour.h"

using EventHelper::Halloween19;
using EventHelper::Summer19;

static constexpr const char* WORLD_REWARDS = "action/1024 action/1025";  // of the server's table "gains"

// Nothing reads the flag; it exists because a call at namespace scope needs a variable to
// initialize.
[[maybe_unused]] static const bool isSandbarToured =
    EventTour::Enter({.event = Summer19::EVENT_ID,
                      .name = "Sandbar",
                      .classes = "MissionEvent Summer",
                      .otherRewards = WORLD_REWARDS,
                      .errands = {{"PopupChangeWorld", "summer_19"}, {"PopupMissionEvent", "BTN_missionStart"}},
                      .waysOut = {{"PopupChangeWorld", "summer_19 BTN_close"}},  // an invitation leaves only that way
                      .asks = "ChangeWorld event_summer",
                      .asker = "sandbar",
                      .welcome = "MissionEvent FinalReward"});
// Leaves out asker and welcome, which keep the defaults of their members.
[[maybe_unused]] static const bool isWoodToured =
    EventTour::Enter({.event = Halloween19::EVENT_ID,
                      .name = "Lantern Wood",
                      .classes = "Halloween19",
                      .otherRewards = WORLD_REWARDS,
                      .errands = {{"PopupHalloween19", "BTN_missionStart"}, {"PopupHalloween19Intro", "BTN_confirm"}},
                      .waysOut = {{"PopupHalloween19Intro", "BTN_close"}},
                      .asks = "Halloween19"});
