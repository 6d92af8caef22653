#include "events/EventRound.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "events/taco_racing/TacoRacing.h"

INSTANTIATE_TEST_SUITE_P(TacoRacing, EventRound,
                         testing::Values(LiveEvent{.id = EventHelper::TacoRacing::EVENT_ID,
                                                   .popup = typeid(PopupTacoRacing),
                                                   .claim = "BTN_getReward"}));
