#include "events/EventRound.h"
#include "events/punch/PopupPunch.h"

INSTANTIATE_TEST_SUITE_P(Punch, EventRound,
                         testing::Values(LiveEvent{
                             .id = EventHelper::Punch::EVENT_ID, .popup = typeid(PopupPunch), .claim = "BTN_go"}));
