/*
 * Enters the level-up event in EventTour during static initialization; the result is kept only so
 * that the call runs.
 */
#include "events/levelup/LevelUp.h"
#include "tools/journey/EventTour.h"

[[maybe_unused]] static const bool isToured =
    EventTour::Enter({.event = EventHelper::LevelUp::EVENT_ID,
                      .name = "Level-up",
                      .classes = "LevelUp",
                      .otherRewards = "action/1017",
                      .isOpen = [] { return EventHelper::LevelUp::It().IsAnnounced(); }});
