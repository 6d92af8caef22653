#include "events/EventRound.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "events/taco_racing/TacoRacing.h"

using EventHelper::TacoRacing;

INSTANTIATE_TEST_SUITE_P(TacoRacing, EventRound,
                         testing::Values(LiveEvent{.id = TacoRacing::EVENT_ID,
                                                   .popup = typeid(PopupTacoRacing),
                                                   .claim = "BTN_getReward",
                                                   .points = TacoRacing::Tacos,
                                                   .claimedRank = TacoRacing::ClaimedRank}));
