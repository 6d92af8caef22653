#include "events/burrito/Burrito.h"
#include "tools/journey/EventTour.h"

// It pays only a team that has reached its goal.
[[maybe_unused]] static const bool isToured = EventTour::Enter({.event = EventHelper::Burrito::EVENT_ID,
                                                                .name = "Burrito",
                                                                .classes = "Burrito",
                                                                .finalReward = "burrito/reward",
                                                                .paysEverybody = false,
                                                                .asks = "TeamBurritoIntro",
                                                                .welcome = "PopupTeamBurrito"});
