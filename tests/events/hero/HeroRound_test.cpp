#include "events/EventRound.h"
#include "events/hero/Hero.h"
#include "events/hero/PopupHero.h"

using EventHelper::Hero;

INSTANTIATE_TEST_SUITE_P(Hero, EventRound,
                         testing::Values(LiveEvent{.id = Hero::EVENT_ID,
                                                   .popup = typeid(PopupHero),
                                                   .claim = "BTN_go",
                                                   .points = Hero::ClearCount,
                                                   .claimedRank = Hero::ClaimedRank}));
