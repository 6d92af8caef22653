#pragma once

#include "events/punch/Punch.h"
#include "events/shared/RulesPopup.h"

// How the Punch race works.
class PopupPunchDetail : public RulesPopup {
protected:
    EventHelper::EventBase& Event() const override { return EventHelper::Punch::It(); }
};
