/*
 * Enters Pizza in the event tour during static initialisation.
 */
#include "events/pizza/Pizza.h"
#include "tools/journey/EventTour.h"

[[maybe_unused]] static const bool isToured =
    EventTour::Enter({.event = EventHelper::Pizza::EVENT_ID, .name = "Pizza", .classes = "Pizza"});
