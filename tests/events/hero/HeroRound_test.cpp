/*
 * Runs the shared EventRound suite on the hero race, claimed through BTN_go.
 */
#include "events/EventRound.h"
#include "events/hero/PopupHero.h"

INSTANTIATE_TEST_SUITE_P(Hero, EventRound,
                         testing::Values(LiveEvent{
                             .id = EventHelper::Hero::EVENT_ID, .popup = typeid(PopupHero), .claim = "BTN_go"}));
