#include "events/quillon/Quillon.h"
#include "tools/journey/EventTour.h"

[[maybe_unused]] static const bool isToured =
    EventTour::Enter({.event = EventHelper::Quillon::EVENT_ID,
                      .name = "Quillon",
                      .classes = "Quillon",
                      .otherRewards = "quillon/questclear quillon/reward",
                      .waysOut = {{"PopupInGameStart", "BTN_quillonTutoConfirm BTN_quillonTutoDimmed"}}});
