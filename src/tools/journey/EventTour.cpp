/*
 * Keeps the list of live events, which they enter themselves, and finds in it the event that a
 * class belongs to and the buttons that events have in a popup.
 */
#include "tools/journey/EventTour.h"

#include <algorithm>

#include "engine/values/Text.h"

// Filled while the program starts, before anything else is sure to exist.
static std::vector<EventTour>& Tours() {
    // Made at the first call and never deleted, so the order in which static objects are set up
    // doesn't matter.
    static auto* tours = new std::vector<EventTour>;
    return *tours;
}

bool EventTour::Enter(EventTour tour) {
    // Keeps the list sorted by event number.
    const auto place = std::ranges::upper_bound(Tours(), tour.event, {}, &EventTour::event);
    Tours().insert(place, std::move(tour));
    return true;
}

const std::vector<EventTour>& EventTour::All() { return Tours(); }

const EventTour* EventTour::Of(std::string_view className, const char* EventTour::*parts) {
    const EventTour* best = nullptr;
    // An empty text never matches, and between parts of equal length the lower event number wins.
    size_t longest = 0;
    for (const EventTour& tour : Tours())
        for (const std::string& part : Text::Split(tour.*parts, ' '))
            if (part.size() > longest && Text::Contains(className, part)) {
                best = &tour;
                longest = part.size();
            }
    return best;
}

std::string EventTour::ButtonsIn(std::string_view popup, Buttons EventTour::*list) {
    std::vector<std::string> all;
    for (const EventTour& tour : Tours())
        for (const auto& [name, buttons] : tour.*list)
            if (name == popup) all.emplace_back(buttons);
    return Text::Join(all, " ");
}
