#include "events/EventRound.h"
#include "events/punch/PopupPunch.h"
#include "events/punch/Punch.h"

using EventHelper::Punch;

INSTANTIATE_TEST_SUITE_P(Punch, EventRound,
                         testing::Values(LiveEvent{.id = Punch::EVENT_ID,
                                                   .popup = typeid(PopupPunch),
                                                   .claim = "BTN_go",
                                                   .points = Punch::Score,
                                                   .claimedRank = Punch::ClaimedRank}));
