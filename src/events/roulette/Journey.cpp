/*
 * Enters the roulette with EventTour during static initialization; the constant exists so that the
 * call is made, and nothing here reads its value.
 */
#include "data/PermanentEventExtension.h"
#include "tools/journey/EventTour.h"

[[maybe_unused]] static const bool isToured = EventTour::Enter({.event = PermanentEventExtension::HOT_TIME_ROULETTE,
                                                                .name = "Roulette",
                                                                .classes = "Roulette",
                                                                .otherRewards = "action/1015",
                                                                .errands = {{"PopupHotTimeRoulette", "BTN_spin"}}});
