/*
 * Enters five feasts in the EventTour while the program initialises its static variables; nothing
 * here is called by hand. One template builds every entry, so the feasts differ only in event id,
 * name, popup and button.
 */
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/Spring.h"
#include "events/skin_collect/Valentine.h"
#include "events/skin_collect/Wedding.h"
#include "tools/journey/EventTour.h"

// A letter leads to the popup of a feast, so they ask together.
template <class Feast> static bool EnterFeast(const char* name, const char* popup, const char* button) {
    // The name serves three times, as the entry's name, its classes and its asks. Popup and button
    // are plain strings which the compiler doesn't check against the popup classes.
    return EventTour::Enter({.event = Feast::EVENT_ID,
                             .name = name,
                             .classes = name,
                             .otherRewards = "action/1023 action/1024",
                             .errands = {{popup, button}},
                             .asks = name,
                             .asker = "letter"});
}

// The bool exists so that its initialiser runs; nobody reads it, hence maybe_unused.
[[maybe_unused]] static const bool isSpringToured = EnterFeast<EventHelper::Spring>("Spring", "PopupSpring", "BTN_buy");
[[maybe_unused]] static const bool isValentineToured =
    EnterFeast<EventHelper::Valentine>("Valentine", "PopupValentine", "BTN_getReward");
[[maybe_unused]] static const bool isChristmasToured =
    EnterFeast<EventHelper::Christmas>("Christmas", "PopupChristmas", "BTN_buy");
[[maybe_unused]] static const bool isWeddingToured =
    EnterFeast<EventHelper::Wedding>("Wedding", "PopupWedding", "BTN_getReward");
[[maybe_unused]] static const bool isHalloweenToured =
    EnterFeast<EventHelper::Halloween>("Halloween", "PopupHalloween", "BTN_buy");
