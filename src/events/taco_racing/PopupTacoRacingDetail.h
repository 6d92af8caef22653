#pragma once

#include "events/shared/RulesPopup.h"
#include "events/taco_racing/TacoRacing.h"

// How the taco race works.
class PopupTacoRacingDetail : public RulesPopup {
protected:
    EventHelper::EventBase& Event() const override { return EventHelper::TacoRacing::It(); }
};
