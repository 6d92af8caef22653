#include "data/PermanentEventExtension.h"
#include "tools/journey/EventTour.h"

[[maybe_unused]] static const bool isToured = EventTour::Enter({.event = PermanentEventExtension::FIND_WENDEL,
                                                                .name = "Find Wendel",
                                                                .classes = "Wendel",
                                                                .otherRewards = "action/1016",
                                                                .waysOut = {{"PopupWendel", ""}}});
